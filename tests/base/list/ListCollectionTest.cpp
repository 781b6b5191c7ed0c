/*
 * Checks a list that works on its caller's vector and signals its changes, and two ways of passing
 * data on: a source that hands whole lists to its controls, and a value that writes itself into
 * named properties of its targets. Shelf and Sign record what they are given and can be told to
 * throw, which shows that a failing receiver is logged and the others are still served.
 */
#include "base/list/ListCollection.h"

#include <gtest/gtest.h>

#include "base/list/DataSource.h"
#include "base/list/Property.h"
#include "base/list/ValueSource.h"
#include "base/list/XmlItems.h"

using namespace base;

template <class T>
static std::string Items(const Ref<std::vector<T>>& items) {
  Vars all;
  for (const T& item : *items) all.push_back(ToVar(item));
  return ToText(Var(Make<Vars>(all)));
}

TEST(ListCollection, ChangesTheCallersVectorAndSaysWhatItDid) {
  const auto items = Make<std::vector<std::string>>(std::vector<std::string>{"a", "b"});
  const auto list = Make<ListCollection>(items);
  std::string heard;
  const auto hear = [&](Signal<ListCollection&, int>& signal, std::string name) {
    list->Keep(
        signal.add([&heard, name](ListCollection&, int at) { heard += name + std::to_string(at) + " "; }));
  };
  list->Keep(list->OnReset.add([&] { heard += "reset "; }));
  list->Keep(list->OnChange.add([&] { heard += "change "; }));
  hear(list->OnAdd, "add");
  hear(list->OnRemove, "remove");
  hear(list->OnReplace, "replace");
  hear(list->OnItemUpdate, "update");

  // The steps build on one another and must run in this order. Inserting and removing signal the
  // change first and then the place, replacing does it the other way round, and a step that alters
  // nothing is silent. From the second SetData on the list has left the caller's vector, so that
  // stays "z,x" and the last Push lands at 0.
  const struct {
    std::function<void()> step;
    std::string items, heard;
  } steps[] = {
      {[&] { list->Push("c"); }, "a,b,c", "change add2 "},
      {[&] { list->Unshift("z"); }, "z,a,b,c", "change add0 "},
      {[&] { list->RemoveItem("b"); }, "z,a,c", "change remove2 "},
      {[&] { list->RemoveItem("b"); }, "z,a,c", ""},
      {[&] { list->SetItemAt("x", 1); }, "z,x,c", "replace1 change "},
      {[&] { list->UpdateItemAt(2); }, "z,x,c", "update2 "},
      {[&] { EXPECT_EQ(Var("c"), list->Pop()); }, "z,x", "change remove2 "},
      {[&] { EXPECT_THROW(list->AddItemAt("y", 3), std::out_of_range); }, "z,x", ""},
      {[&] { list->SetData(ListOf(items)); }, "z,x", ""},
      {[&] { list->SetData(ListOf(Vars{1})); }, "z,x", "reset change "},
      {[&] { list->SetData(nullptr); }, "z,x", "reset change "},
      {[&] { list->Push("n"); }, "z,x", "change add0 "},
  };
  for (const auto& [step, want, says] : steps) {
    heard.clear();
    step();
    EXPECT_EQ(want, Items(items));
    EXPECT_EQ(says, heard);
  }
}

TEST(ListCollection, GivesTheLastItemPastItsEnd) {
  const auto list = Make<ListCollection>(std::vector{5, 6, 7});
  // A place past the end is held to the last item, but a negative one or an empty list gives an
  // empty Var.
  EXPECT_EQ(Var(7), list->GetItemAt(100));
  EXPECT_EQ(Var(), list->GetItemAt(-1));
  EXPECT_EQ(Var(), Make<ListCollection>()->GetItemAt(0));
}

TEST(ListCollection, FitsItemsToNumbers) {
  const auto numbers = Make<std::vector<int32_t>>(std::vector{1, 2});
  const auto list = Make<ListCollection>(numbers);
  // AddItemAt cuts 2.5 to 2, making 2,1,2; SetItemAt then leaves 0 at place 1. The search cuts 2.9
  // to 2 as well and finds it at 0.
  list->AddItemAt(2.5, 0);
  list->SetItemAt(2.5, 1);
  EXPECT_EQ("2,0,2", Items(numbers));
  EXPECT_EQ(0, list->GetItemIndex(2.9));
}

TEST(ListCollection, ShowsXmlElements) {
  const auto all = platform::Xml::Parse("<pets><a n='1'>Milo</a><b/><c/></pets>");
  const auto pets = Make<std::vector<platform::Xml>>(all->children);
  const auto list = Make<ListCollection>(pets);
  EXPECT_EQ(Var("1"), Property("attributes.n").GetValue(list->GetItemAt(0)));
  // Text is parsed into an element, so the list is now a, d, b, c. The steps below turn it into d,
  // b, a.
  list->AddItemAt("<d><e/></d>", 1);
  EXPECT_EQ(1, list->GetItemIndex("<d><e/></d>"));
  EXPECT_EQ(2, list->GetItemIndex(list->GetItemAt(2)));  // an equal one, made anew
  list->RemoveItem(list->GetItemAt(0));
  list->SetItemAt(ToVar(all->children[0]), 2);
  EXPECT_EQ(
      (std::vector<platform::Xml>{*platform::Xml::Parse("<d><e/></d>"), all->children[1], all->children[0]}),
      *pets);
}

struct Shelf : Object, IListControl {
  void SetDataProvider(Ref<ListCollection> items) override {
    if (broken) throw std::logic_error("broken");
    shown += std::to_string(items->Length()) + " ";
  }
  bool broken = false;
  std::string shown;
};

TEST(DataSource, FeedsItsLists) {
  const auto source = Make<DataSource>();
  const auto always = Make<Shelf>(), once = Make<Shelf>(), broken = Make<Shelf>(), left = Make<Shelf>();
  int updates = 0;
  source->Keep(source->OnUpdateBinds.add([&] { ++updates; }));
  broken->broken = true;
  for (const auto& shelf : {broken, left, always}) source->Bind(shelf);
  source->BindOnce(once);
  source->Unbind(left);
  EXPECT_EQ(0, updates);

  source->SetData(ListOf(std::vector{1, 2}));
  source->SetData(nullptr);
  // left was unbound before any data came and has heard nothing. Bound after SetData(nullptr), it
  // is served at once, with a list of length 0.
  source->BindOnce(left);
  EXPECT_EQ("2 0 ", always->shown);
  EXPECT_EQ("2 ", once->shown);
  EXPECT_EQ("0 ", left->shown);
  EXPECT_EQ(3, updates);
  // broken threw on both SetData calls. The exact count needs a log that was empty when the test
  // began.
  EXPECT_EQ(2u, Log::Entries().size());
}

struct Wallet : Object, ValueSource {
  Var BoundValue() const override { return gold; }
  void Put(int more) {
    // The amount has to change first, since RefreshBinds passes on the value of that moment.
    gold += more;
    RefreshBinds();
  }
  int gold = 0;
};

struct Sign : Object {
  int Number() const { return number; }
  void SetNumber(int n) {
    if (n == broken) throw std::logic_error("broken");
    number = n;
  }
  int Total() const { return total; }
  void SetTotal(int n) { total = n; }
  const Properties& Table() const override {
    static const Properties t = Extend(Object::Table(), {Prop("Number", &Sign::Number, &Sign::SetNumber),
                                                         Prop("Total", &Sign::Total, &Sign::SetTotal)});
    return t;
  }
  int number = -1, total = -1, broken = -2;
};

TEST(ValueSource, WritesEachChangeIntoWhatIsBound) {
  const auto wallet = Make<Wallet>();
  auto gone = Make<Sign>();
  const auto broken = Make<Sign>(), sign = Make<Sign>();
  for (const auto& each : {gone, broken, sign}) wallet->AddBindTarget(each, "Number");
  EXPECT_EQ(0, sign->number);
  // Put must get past a released target without logging. The one entry comes from broken, which
  // throws at 5, while sign, bound after it, still gets its value.
  gone = nullptr;
  broken->broken = 5;
  wallet->Put(5);
  EXPECT_EQ(5, sign->number);
  EXPECT_EQ(1u, Log::Entries().size());

  wallet->AddBindTarget(sign, "Total");  // instead of the former one
  wallet->Put(1);
  // gold goes 5, 6, 7. number stopped at 5 when Total took its place, and total stops at 6 because
  // the 7 finds no binding.
  wallet->RemoveBindTarget(*sign);
  wallet->Put(1);
  EXPECT_EQ(5, sign->number);
  EXPECT_EQ(6, sign->total);
}
