#include "beacon/social/SocialUser.h"

namespace beacon {

std::string SocialUser::FullName() const {
  if (!FirstName || !LastName) return FirstName.value_or(LastName.value_or(""));
  return *FirstName + " " + *LastName;
}

std::string SocialUser::ShortNameF() const {
  if (!FirstName || LastName.value_or("").empty()) return FirstName.value_or(LastName.value_or(""));
  std::string name = *FirstName + " ";
  AppendUtf8(name, Characters(*LastName)[0]);
  return name + ".";
}

int64_t SocialUser::SnuidNumeric() const {
  const std::optional<double> number = WholeReal(Snuid);
  if (!number) return -1;
  return std::strtoll(Snuid.c_str(), nullptr, 10);  // exact, also above 2^53
}

std::string SocialUser::ToString() const {
  return "Snuid=" + Snuid + "\n\tUserId=" + std::to_string(UserId) + "\n\tName=" + FullName() +
         "\n\tIsAppUser=" + ToText(IsAppUser);
}

std::vector<std::string> SocialUser::ToSnuidsList(const std::vector<Ref<SocialUser>>& users) {
  std::vector<std::string> snuids;
  for (const Ref<SocialUser>& user : users) snuids.push_back(user->Snuid);
  return snuids;
}
std::vector<int64_t> SocialUser::ToSnuidListNumber(const std::vector<Ref<SocialUser>>& users) {
  std::vector<int64_t> numbers;
  for (const Ref<SocialUser>& user : users) numbers.push_back(user->SnuidNumeric());
  return numbers;
}

void SocialUser::SetBasicSNInfo(const SNUser& user) {
  FirstName = user.FirstName;
  LastName = user.LastName;
  IsMale = user.IsMale;
  PictureUrl = user.PictureUrl;
  IsAppUser = user.IsAppUser;
  HasBasicSNInfo = SNVerified = true;
}

Var SocialUser::GetExternalData(const std::string& type) const {
  const auto found = fExternalData.find(type);
  return found == fExternalData.end() ? Var() : found->second;
}

Ref<SNUser> SNUser::FromSocialUser(const SocialUser& user) {
  struct Described : std::map<std::string, Ref<SNUser>> {};
  Ref<SNUser>& described = Context::Of<Described>()[user.Snuid];
  if (!described)
    described = Make<SNUser>(user.Snuid, user.FirstName.value_or(""), user.LastName.value_or(""), user.IsMale,
                             user.PictureUrl, user.IsAppUser);
  return described;
}

}  // namespace beacon
