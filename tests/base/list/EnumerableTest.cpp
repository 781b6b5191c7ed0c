/*
 * Checks list queries: operators that yield a new sequence, those that end in one value, and when
 * and how far the source is walked. A query over a named vector holds no results but reads the
 * vector when asked, so the vector must outlive it. Names and Text turn a sequence into one
 * string, which compares order and content at once.
 */
#include "base/list/Enumerable.h"

#include <gtest/gtest.h>

using namespace base;

struct Pet : Object {
  Pet(std::string name, int rank) : fName(name), fRank(rank) {}
  std::string Name() const { return fName; }
  int Rank() const { return fRank; }
  std::string fName;
  int fRank;
};

static std::string Names(const Enumerable<Ref<Pet>>& pets) {
  return pets.Select(&Pet::Name).Aggregate(std::string(), std::plus<>());
}
template <class T>
std::string Text(const Enumerable<T>& elements) {
  std::string text;
  elements.EachElement([&](const T& e) { text += (text.empty() ? "" : " ") + ToText(Var(e)); });
  return text;
}

TEST(Enumerable, AnswersFromWhatTheCollectionHoldsByThen) {
  std::vector<Ref<Pet>> pets = {Make<Pet>("b", 2), Make<Pet>("a", 1), Make<Pet>("c", 2)};
  // Made before "d" is added, yet it answers with "d" later. Equal ranks keep their order, so b
  // stays before c.
  const auto ranked = From(pets).OrderBy(&Pet::Rank);
  const auto all = From(pets), good = all.Where([](const Ref<Pet>&pet) { return pet->Rank() > 1; });
  EXPECT_EQ("abc", Names(ranked));
  EXPECT_EQ("bc", Names(good));
  pets.push_back(Make<Pet>("d", 2));
  EXPECT_EQ("bcd", Names(good));
  // ThenByDescending refines the rank order to "adcb" and Reverse makes that "bcda", but a new
  // OrderByDescending starts afresh and gives "dcba".
  EXPECT_EQ("dcba", Names(ranked.ThenByDescending(&Pet::Name).Reverse().OrderByDescending(&Pet::Name)));
  EXPECT_EQ("adcb", Names(ranked.ThenByDescending(&Pet::Name)));
  EXPECT_EQ("bcda", Names(all.OrderByDescending(&Pet::Rank).ThenBy(&Pet::Name)));
  // Had ThenByDescending changed ranked itself, this would be "adcb".
  EXPECT_EQ("abcd", Names(ranked));
}

TEST(Enumerable, TheOperatorsGive) {
  // Zip stops at the shorter list: 1+4, 1+3, 2+5. Intersect keeps both ones of few. Join pairs
  // equal keys, so either 1 meets 3 and 5, and the 2 meets both fours.
  const std::vector<int> none, few = {1, 1, 2}, some = {4, 3, 5, 4};
  const auto even = [](int n) { return n % 2 == 0; };
  const auto a = From(few), b = From(some), empty = From(none);
  // The comparer in the last case gives 1 for 4 against 3, so odd numbers go first, and those it
  // calls equal keep their order.
  const std::pair<std::string, std::string> cases[] = {
      {"0 1 2 3 4", Text(Range(5))},
      {"3 4", Text(Range(3, 2))},
      {"", Text(Range(-3))},
      {"7 7", Text(Repeat(7, 2))},
      {"3 5", Text(b.Skip(1).Take(2))},
      {"", Text(b.Take(-1))},
      {"4 5", Text(b.Where([](int, int at) { return at % 2 == 0; }))},
      {"5 4", Text(b.SkipWhile([](int n) { return n < 5; }))},
      {"4 3", Text(b.TakeWhile([](int n) { return n < 5; }))},
      {"0 0 0 1", Text(a.SelectMany([](int n) { return Range(n); }))},
      {"1 1 2 4 3 5 4", Text(a.Concat(b))},
      {"5 4 7", Text(a.Zip(b, std::plus<>()))},
      {"1 2", Text(a.Distinct())},
      {"1 2 4 3 5", Text(a.Union(b))},
      {"1 1", Text(a.Intersect(From(std::vector{1})))},
      {"2", Text(a.Except(From(std::vector{1})))},
      {"13 15 13 15 24 24", Text(a.Join(b, even, even, [](int n, int m) { return 10 * n + m; }))},
      {"2 1", Text(a.GroupBy(even).Select([](const auto& group) { return group.second.size(); }))},
      {"4 5 3 4", Text(b.Reverse())},
      {"3 4 4 5", Text(b.OrderBy(std::identity()))},
      {"3 5 4 4", Text(b.OrderBy(std::identity(), [](int n, int m) { return m % 2 - n % 2; }))},
  };
  for (const auto& [want, got] : cases) EXPECT_EQ(want, got);
}

TEST(Enumerable, AnswersWithOneValue) {
  const std::vector<int> few = {1, 3, 5}, none;
  const auto a = From(few), empty = From(none);
  const auto big = [](int n) { return n > 2; };
  EXPECT_EQ(3, a.Where(big).First());
  EXPECT_EQ(5, a.Last());
  EXPECT_EQ(1, a.Where([](int n) { return n <= 2; }).Single());
  EXPECT_EQ(5, a.ElementAt(2));
  EXPECT_EQ(2, a.Where(big).Count());
  EXPECT_EQ(9, a.Sum());
  EXPECT_EQ(3, a.Average());
  EXPECT_EQ(1, a.Min());
  EXPECT_EQ(5, a.Max());
  EXPECT_TRUE(From(std::vector<std::string>{"", ""}).All(&std::string::empty));
  EXPECT_TRUE(a.Any(big) && !a.All(big) && a.Contains(3) && a.SequenceEqual(From(few)));
  EXPECT_EQ(2u, a.ToHash(big)[true].size());
  // 3 and 5 both have the key true, which a dictionary refuses while ToHash collects them.
  EXPECT_THROW(a.ToDictionary(big), std::invalid_argument);
  EXPECT_EQ((std::vector<std::string>{"3", "5"}),
            a.ToHash(big, [](int n) { return std::to_string(n); })[true]);
  EXPECT_EQ(15, a.Aggregate(std::multiplies<>()));
  EXPECT_EQ(3, a.NoneIfEmpty()->Count());

  EXPECT_TRUE(!empty.Any() && empty.All(big) && empty.Sum() == 0 && std::isnan(empty.Average()));
  EXPECT_EQ(std::nullopt, empty.FirstOrNone());
  EXPECT_EQ(std::nullopt, a.ElementAtOrNone(-1));
  EXPECT_FALSE(empty.NoneIfEmpty());
  // With no elements and no start value there is nothing to return, whereas Sum has 0 and Average
  // NaN.
  EXPECT_THROW(empty.Aggregate(std::multiplies<>()), std::out_of_range);
  EXPECT_THROW(empty.First(), std::out_of_range);
  EXPECT_THROW(empty.Min(), std::out_of_range);
  EXPECT_THROW(a.Single(), std::out_of_range);
  EXPECT_THROW(a.ElementAt(3), std::out_of_range);
  EXPECT_THROW(Repeat(1, -1), std::out_of_range);
}

TEST(Enumerable, WalksAsFarAsItNeedsAndStandsChangesOnTheWay) {
  std::vector<std::string> words = {"a", "b", "c"};
  std::string seen;
  const auto all = From(words).Select([&](const std::string& word) {
    seen += word;
    // word is read again after push_back, which may move the vector's storage, so the walk must
    // not hand out a reference into it. Growth stops at five words: a, b, c, aa, bb.
    if (words.size() < 5) words.push_back(word + word);
    return word;
  });
  EXPECT_EQ("b", all.ElementAt(1));
  EXPECT_EQ("ab", seen);
  EXPECT_EQ("aa", all.ElementAt(3));
}
