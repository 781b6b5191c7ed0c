// A list of values of one type. Each change travels as one small command.
#pragma once

#include <algorithm>
#include <map>

#include "anvil/AbstractAnvilObject.h"

namespace anvil {

template <class T>
class AnvilList : public HeldAnvilObject<std::vector<T>> {
  using Base = HeldAnvilObject<std::vector<T>>;
  using Items = std::vector<T>;

 public:
  // BYTE and SHORT are lists of int32_t that name their type.
  static Ref<AnvilList> GetInstance(int objectId, int initPolicy = EInitPolicy::ON_FIRST_USE,
                                    int dataType = base::EDataType::Of<T>()) {
    base::EDataType::Expect<T>(dataType);
    Base::CheckId(objectId);
    Ref<AnvilList>& found = Context::Of<Instances>().all[{dataType, objectId}];
    if (!found) found = Make<AnvilList>(objectId, dataType, initPolicy);
    return found;
  }
  AnvilList(int objectId, int dataType, int initPolicy)
      : Base({EAnvilType::LIST, objectId, dataType}, initPolicy) {}

  const Items& Value() const {  // empty while there is none
    static const Items none;
    return this->Shown() ? *this->Shown() : none;
  }
  bool Contains(const T& item) const {
    return std::find(Value().begin(), Value().end(), item) != Value().end();
  }

  Ref<AnvilCommand> SetValue(const Items& items, const Change& change = {}) {
    return this->Send(ECommands::SET, this->Encoded(items), change);
  }
  Ref<AnvilCommand> Push(const T& item, const Change& change = {}) {
    return this->Send(ECommands::ADD, Item(item), change);
  }
  Ref<AnvilCommand> Insert(const T& item, int index, const Change& change = {}) {
    return this->Send(ECommands::ADD_TO_INDEX, Item(item), change, {index, {}});
  }
  Ref<AnvilCommand> SetIndex(const T& item, int index, const Change& change = {}) {
    return this->Send(ECommands::SET_TO_INDEX, Item(item), change, {index, {}});
  }
  Ref<AnvilCommand> DeleteIndex(int index, const Change& change = {}) {
    return this->Send(ECommands::DELETE_INDEX, {}, change, {index, {}});
  }
  Ref<AnvilCommand> DeleteValue(const T& item, const Change& change = {}) {  // every equal one
    return this->Send(ECommands::DELETE_VALUE, Item(item), change, {0, {}});
  }

 protected:
  Var BoundValue() const override { return Make<Vars>(Value().begin(), Value().end()); }
  std::optional<Items> Read(typename Base::Reader in) const override {
    return in.template GetList<T>(this->DataType());
  }
  void Write(typename Base::Writer& out, const Items& items) const override {
    out.AddList(items, this->DataType());
  }

  // A position outside the list changes nothing: the server refuses it, too.
  void Apply(Items& items, AnvilCommand& command) const override {
    const auto item = [&] {
      return typename Base::Reader(*command.Data()).template Get<T>(this->DataType()).value_or(T());
    };
    const int index = command.Index();
    const bool isThere = index >= 0 && index < int(items.size());
    switch (command.Command()) {
      case ECommands::ADD: items.push_back(item()); break;
      case ECommands::ADD_TO_INDEX:
        if (isThere || index == int(items.size())) items.insert(items.begin() + index, item());
        break;
      case ECommands::SET_TO_INDEX:
        if (isThere) items[size_t(index)] = item();
        break;
      case ECommands::DELETE_INDEX:
        if (isThere) items.erase(items.begin() + index);
        break;
      case ECommands::DELETE_VALUE: std::erase(items, item()); break;
      default:
        throw std::invalid_argument("AnvilList does not know " + ECommands::ToString(command.Command()));
    }
  }

 private:
  struct Instances {
    std::map<std::pair<int, int>, Ref<AnvilList>> all;
  };
  Bytes Item(const T& item) const {
    typename Base::Writer out;
    out.Add(item, this->DataType());
    return out.GetBytes();
  }
};

}  // namespace anvil
