// Questions to a collection, put together first and answered when asked for the result:
//
//   std::vector<int64_t> ids = From(friends).Where(&Friend::IsPlaying).Select(&Friend::UserId).ToVector();
//   std::vector<Ref<Pet>> best = From(pets).OrderBy(&Pet::Rank).ThenBy(&Pet::Name).Take(3).ToVector();
//
// Every answer walks the collection anew, as far as it needs; so the collection must outlive the question,
// and a temporary one is taken over. Callbacks are functions or members of the element. Those that filter,
// select, take and skip may have a second parameter, the element's position.
#pragma once

#include <functional>
#include <map>
#include <numeric>
#include <optional>
#include <stdexcept>
#include <vector>

#include "util/util.h"

namespace base {

using namespace util;

template <class T>
class OrderedEnumerable;

struct Ascending {  // below 0 when x comes first
  int operator()(const auto& x, const auto& y) const { return x < y ? -1 : y < x; }
};

template <class C>
auto From(C&& collection);

template <class T>
class Enumerable {
 public:
  using value_type = T;
  using Visitor = std::function<bool(const T&)>;  // gives whether to go on
  using Same = std::function<bool(const T&, const T&)>;

  Enumerable() : Enumerable([](const Visitor&) {}) {}
  explicit Enumerable(std::function<void(const Visitor&)> walk) : fWalk(std::move(walk)) {}
  void Walk(const Visitor& visit) const { fWalk(visit); }

  // Some of the elements, or something of each.

  Enumerable Where(auto predicate) const {
    return Enumerable([walk = fWalk, predicate](const Visitor& visit) {
      int at = 0;
      walk([&](const T& element) { return !Call(predicate, element, at) || visit(element); });
    });
  }
  template <class F>
  auto Select(F selector) const {
    return Enumerable<Result<F>>([walk = fWalk, selector](const auto& visit) {
      int at = 0;
      walk([&](const T& element) { return visit(Call(selector, element, at)); });
    });
  }
  template <class F>
  auto SelectMany(F selector) const {  // gives a collection for each element; theirs follow one another
    using R = typename Result<F>::value_type;
    return Enumerable<R>([walk = fWalk, selector](const auto& visit) {
      int at = 0;
      walk([&](const T& element) {
        bool goOn = true;
        From(Call(selector, element, at)).Walk([&](const R& inner) { return goOn = visit(inner); });
        return goOn;
      });
    });
  }
  Enumerable TakeWhile(auto predicate) const {
    return Enumerable([walk = fWalk, predicate](const Visitor& visit) {
      int at = 0;
      walk([&](const T& element) { return Call(predicate, element, at) && visit(element); });
    });
  }
  Enumerable SkipWhile(auto predicate) const {
    return Enumerable([walk = fWalk, predicate](const Visitor& visit) {
      int at = 0;
      bool skipping = true;
      walk([&](const T& element) {
        skipping = skipping && Call(predicate, element, at);
        return skipping || visit(element);
      });
    });
  }
  Enumerable Take(int count) const {
    return TakeWhile([count](const T&, int at) { return at < count; });
  }
  Enumerable Skip(int count) const {
    return SkipWhile([count](const T&, int at) { return at < count; });
  }
  Enumerable Distinct(Same same = std::equal_to<>()) const {
    return Enumerable([walk = fWalk, same](const Visitor& visit) {
      std::vector<T> seen;
      walk([&](const T& element) {
        if (From(seen).Contains(element, same)) return true;
        seen.push_back(element);
        return visit(element);
      });
    });
  }
  template <class C>
  auto OfType() const {
    return Select([](const T& e) { return As<C>(e); }).Where([](const Ref<C>& e) { return e != nullptr; });
  }
  template <class C>
  auto Cast() const {
    return Select([](const T& element) {
      if (Ref<C> cast = As<C>(element)) return cast;
      throw std::invalid_argument("An element is no " + ClassName<C>());
    });
  }

  // With a second one.

  Enumerable Concat(const Enumerable& second) const {
    return From(std::vector{*this, second}).SelectMany(std::identity());
  }
  Enumerable Union(const Enumerable& second, Same same = std::equal_to<>()) const {
    return Concat(second).Distinct(same);
  }
  Enumerable Intersect(const Enumerable& second, Same same = std::equal_to<>()) const {
    return Among(second, same, true);
  }
  Enumerable Except(const Enumerable& second, Same same = std::equal_to<>()) const {
    return Among(second, same, false);
  }
  template <class U, class F>
  auto Zip(const Enumerable<U>& second, F combine) const {  // ends with the shorter one
    using R = std::decay_t<std::invoke_result_t<F, const T&, const U&>>;
    return Enumerable<R>([walk = fWalk, second, combine](const auto& visit) {
      const std::vector<U> others = second.ToVector();
      size_t at = 0;
      walk([&](const T& element) { return at < others.size() && visit(combine(element, others[at++])); });
    });
  }
  // combine(element, its others): those with the same key, read at once. Join gives every pair of them.
  template <class U>
  auto GroupJoin(const Enumerable<U>& others, auto key, auto otherKey, auto combine) const {
    return Select([groups = others.ToHash(otherKey), key, combine](const T& element) {
      const auto group = groups.find(std::invoke(key, element));
      return combine(element, group == groups.end() ? std::vector<U>() : group->second);
    });
  }
  template <class U>
  auto Join(const Enumerable<U>& others, auto key, auto otherKey, auto combine) const {
    const auto pairs = [combine](const T& element, const std::vector<U>& group) {
      return From(group).Select([&](const U& other) { return combine(element, other); }).ToVector();
    };
    return GroupJoin(others, key, otherKey, pairs).SelectMany(std::identity());
  }

  // In another order, in which equal elements keep theirs.

  template <class F, class Compare = Ascending>
  OrderedEnumerable<T> OrderBy(F key, Compare compare = {}) const {
    return {*this, OrderedEnumerable<T>::By(key, compare)};
  }
  template <class F, class Compare = Ascending>
  OrderedEnumerable<T> OrderByDescending(F key, Compare compare = {}) const {
    return {*this, OrderedEnumerable<T>::Reversed(OrderedEnumerable<T>::By(key, compare))};
  }
  Enumerable Reverse() const {  // of the elements there are now
    const std::vector<T> all = ToVector();
    return From(std::vector<T>(all.rbegin(), all.rend()));
  }

  // The answers.

  void EachElement(auto action) const {
    fWalk([&](const T& element) {
      std::invoke(action, element);
      return true;
    });
  }
  std::vector<T> ToVector() const {
    std::vector<T> all;
    EachElement([&](const T& element) { all.push_back(element); });
    return all;
  }
  // The elements of each key, or `value` of each element, in ascending order of the keys.
  template <class F, class V = std::identity>
  auto ToHash(F key, V value = {}) const {
    std::map<Result<F>, std::vector<Result<V>>> groups;
    EachElement([&](const T& e) { groups[std::invoke(key, e)].push_back(std::invoke(value, e)); });
    return groups;
  }
  auto GroupBy(auto key, auto... value) const { return From(ToHash(key, value...)); }
  template <class F, class V = std::identity>
  auto ToDictionary(F key, V value = {}) const {
    std::map<Result<F>, Result<V>> byKey;
    EachElement([&](const T& element) {
      if (!byKey.emplace(std::invoke(key, element), std::invoke(value, element)).second)
        throw std::invalid_argument("keySelector returned a duplicate key");
    });
    return byKey;
  }
  std::optional<Enumerable> NoneIfEmpty() const { return Any() ? std::optional(*this) : std::nullopt; }

  std::optional<T> FirstOrNone() const {
    std::optional<T> first;
    fWalk([&](const T& element) { return first.emplace(element), false; });
    return first;
  }
  std::optional<T> LastOrNone() const { return Reverse().FirstOrNone(); }
  std::optional<T> SingleOrNone() const {
    if (Take(2).Count() > 1) throw std::out_of_range("Sequence does not contain one element");
    return FirstOrNone();
  }
  std::optional<T> ElementAtOrNone(int index) const {
    return index < 0 ? std::nullopt : Skip(index).FirstOrNone();
  }
  // The same where there must be one; they throw if there is none.
  T First() const { return Sure(FirstOrNone(), "Seqnence contains no elements"); }
  T Last() const { return Sure(LastOrNone(), "Seqnence contains no elements"); }
  T Single() const { return Sure(SingleOrNone(), "Sequence does not contain one element"); }
  T ElementAt(int index) const { return Sure(ElementAtOrNone(index), "Index was out of range"); }

  bool Any() const { return FirstOrNone().has_value(); }
  bool Any(auto predicate) const { return Where(predicate).Any(); }
  bool All(auto predicate) const {
    return !Any([&](const T& element) { return !std::invoke(predicate, element); });
  }
  bool Contains(const T& value, const Same& same = std::equal_to<>()) const {
    return Any([&](const T& element) { return same(element, value); });
  }
  bool SequenceEqual(const Enumerable& second, const Same& same = std::equal_to<>()) const {
    const std::vector<T> a = ToVector(), b = second.ToVector();
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), same);
  }

  template <class R>
  R Aggregate(R seed, auto combine) const {
    EachElement([&](const T& element) { seed = combine(seed, element); });
    return seed;
  }
  T Aggregate(auto combine) const {  // begins with the first element
    std::optional<T> all;
    EachElement([&](const T& element) { all = all ? combine(*all, element) : element; });
    return Sure(std::move(all), "Sequence contains no elements");
  }
  int Count() const {
    return Aggregate(0, [](int count, const T&) { return count + 1; });
  }
  T Sum() const { return Aggregate(T(), std::plus<>()); }
  double Average() const { return double(Sum()) / Count(); }  // NaN for none
  T Min() const { return Sure(OrderBy(std::identity()).FirstOrNone(), "Sequence contains no elements"); }
  T Max() const {
    return Sure(OrderByDescending(std::identity()).FirstOrNone(), "Sequence contains no elements");
  }

 private:
  template <class F>
  static decltype(auto) Call(const F& callback, const T& element, int& at) {
    if constexpr (std::is_invocable_v<const F&, const T&, int>)
      return std::invoke(callback, element, at++);
    else
      return std::invoke(callback, element);
  }
  template <class F>
  using Result = std::decay_t<decltype(Call(std::declval<F>(), std::declval<T>(), std::declval<int&>()))>;

  Enumerable Among(const Enumerable& second, const Same& same, bool isWanted) const {
    return Enumerable([=, walk = fWalk](const Visitor& visit) {
      const std::vector<T> others = second.ToVector();
      walk([&](const T& element) {
        return From(others).Contains(element, same) != isWanted || visit(element);
      });
    });
  }
  static T Sure(std::optional<T> found, const char* otherwise) {
    if (!found) throw std::out_of_range(otherwise);
    return *std::move(found);
  }

  std::function<void(const Visitor&)> fWalk;
};

template <class T>
class OrderedEnumerable : public Enumerable<T> {
 public:
  using Order = std::function<int(const T&, const T&)>;

  OrderedEnumerable(const Enumerable<T>& source, const Order& order)
      : Enumerable<T>([=](const auto& visit) {
          std::vector<T> all = source.ToVector();
          SortBy(all, order);
          From(all).Walk(visit);
        }),
        fSource(source),
        fOrder(order) {}

  template <class F, class Compare = Ascending>
  OrderedEnumerable ThenBy(F key, Compare compare = {}) const {
    return Refined(By(key, compare));
  }
  template <class F, class Compare = Ascending>
  OrderedEnumerable ThenByDescending(F key, Compare compare = {}) const {
    return Refined(Reversed(By(key, compare)));
  }

  static Order By(auto key, auto compare) {
    return [=](const T& a, const T& b) { return compare(std::invoke(key, a), std::invoke(key, b)); };
  }
  static Order Reversed(const Order& order) {
    return [=](const T& a, const T& b) { return order(b, a); };
  }

 private:
  OrderedEnumerable Refined(const Order& next) const {
    return {fSource, [first = fOrder, next](const T& a, const T& b) {
              const int order = first(a, b);
              return order ? order : next(a, b);
            }};
  }
  Enumerable<T> fSource;
  Order fOrder;
};

// Reads the collection itself at every walk; elements that a callback appends meanwhile are reached too.
template <class C>
auto From(C&& collection) {
  using Collection = std::remove_cvref_t<C>;
  using T = typename Collection::value_type;
  if constexpr (std::is_same_v<Collection, Enumerable<T>>)
    return Enumerable<T>(collection);
  else if constexpr (!std::is_lvalue_reference_v<C>)
    return Enumerable<T>(
        [kept = Make<Collection>(std::move(collection))](const auto& visit) { From(*kept).Walk(visit); });
  else if constexpr (std::is_same_v<Collection, std::vector<T>>)
    return Enumerable<T>([&collection](const auto& visit) {
      for (size_t i = 0; i < collection.size(); ++i)
        if (const T element = collection[i]; !visit(element)) return;
    });
  else
    return Enumerable<T>([&collection](const auto& visit) {
      for (const T& element : collection)
        if (!visit(element)) return;
    });
}

inline Enumerable<int> Range(int start, int count) {
  return Enumerable<int>([=](const auto& visit) {
    for (int i = 0; i < count && visit(start + i);) ++i;
  });
}
inline Enumerable<int> Range(int count) { return Range(0, count); }
template <class T>
Enumerable<T> Repeat(const T& element, int count) {
  if (count < 0) throw std::out_of_range("Count was less than zero");
  return Range(count).Select([element](int) { return element; });
}

}  // namespace base
