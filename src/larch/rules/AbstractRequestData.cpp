#include "larch/rules/AbstractRequestData.h"

#include "larch/rules/Social.h"

namespace larch {

void AbstractRequestData::Construct() {
  const Ref<beacon::SocialUser> sender = Social::CurrentUser();
  if (!sender) return;
  FromName = sender->FirstName.value_or("");
  FromSnuid = std::max<int64_t>(std::strtoll(sender->Snuid.c_str(), nullptr, 10), 0);
}

}  // namespace larch
