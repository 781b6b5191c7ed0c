#include "server/Visitor.h"

namespace server {

using base::BitVector;

constexpr int kOffer = 241, kDaysOfWeek = 7, kFirstOfHollowmere = 7;
constexpr int64_t kDay = 24 * 60 * 60 * 1000, kWeek = kDaysOfWeek * kDay;
constexpr int64_t kFirstMonday = 4 * kDay;  // of 1970

const Visitor& Visitor::Of(Date now) {
  static const Visitor all[] = {{1, 160, {"Balloon", "Cap", "Shell", "Sunglasses", "Potion"}},
                                {2, 161, {"Suitcase", "Umbrella", "Top hat", "Scarf", "Key"}},
                                {3, 162, {"Compass", "Map", "Telescope", "Boot", "Backpack"}}};
  return all[size_t((now.ms - kFirstMonday) / kWeek) % std::size(all)];
}

void Visitor::Come(ObjectTable& objects, int app, Date from, int days) const {
  BitVector::Writer visit, value;
  visit.AddInt(offer);
  visit.AddInt(pet);
  visit.AddDate(from);
  visit.AddInt(days);
  visit.AddList(things);
  value.AddRecord(visit);
  objects.Save({app, 0, Types::SINGLE, kOffer}, value.GetBytes(),
               {Types::SINGLE, base::EDataType::BYTEARRAY});
}

void WelcomeVisitor(ObjectTable& objects, int app, Date now) {
  const Date monday{now.ms - (now.ms - kFirstMonday) % kWeek};
  if (app >= kFirstOfHollowmere) Visitor::Of(now).Come(objects, app, monday, kDaysOfWeek);
}

}  // namespace server
