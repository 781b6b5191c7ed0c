#include "larch/friends/Faces.h"

#include "base/PictureUtils.h"
#include "core/SystemCore.h"

namespace larch {

std::string FaceOf(const Ref<beacon::SocialUser>& player) {
  const std::string url = player ? player->PictureUrl.value_or("") : "";
  const bool canShow = !url.empty() && base::PictureUtils::GetExtension(url) != "gif";
  return canShow ? url : core::SystemCore::CDNUrl() + "!i/!v/icon-friends-empty.wdp";
}

}  // namespace larch
