// Somebody in a social network, as the network describes them.
#pragma once

#include "util/util.h"

namespace beacon {

using namespace util;

class SocialUser;

class SNUser : public Object {
 public:
  // As the network would describe somebody whom the service knows. The first description stays.
  static Ref<SNUser> FromSocialUser(const SocialUser& user);

  SNUser(std::string snuid, std::string firstName, std::string lastName, bool isMale,
         std::optional<std::string> pictureUrl = {}, bool isAppUser = false)
      : SNUID(std::move(snuid)),
        FirstName(std::move(firstName)),
        LastName(std::move(lastName)),
        IsMale(isMale),
        PictureUrl(std::move(pictureUrl)),
        IsAppUser(isAppUser) {}

  const std::string SNUID;
  std::string FirstName, LastName;
  const bool IsMale;
  std::optional<std::string> PictureUrl;
  bool IsAppUser;  // plays the game

  Var Data;  // whatever its holder keeps with it

  std::string Name() const { return FirstName + " " + LastName; }
  std::string ToString() const {  // for the log
    return "SNUID=" + SNUID + "\n\tName=" + Name() + "\n\t" + (IsMale ? "Male" : "Female") +
           "\n\tPicture=" + PictureUrl.value_or("null") + "\n\tIsAppUser=" + ToText(IsAppUser);
  }
};

using SNUsers = std::vector<Ref<SNUser>>;

}  // namespace beacon
