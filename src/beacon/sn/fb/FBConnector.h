// Facebook around a game in its page. The page shows the dialogs; all else is asked of the graph with the
// player's own token.
#pragma once

#include "beacon/BeaconClient.h"
#include "beacon/sn/fb/GPUScreenShot.h"
#include "beacon/sn/fb/GraphConnector.h"

namespace beacon {

class FBConnector : public GraphConnector {
 public:
  static Ref<FBConnector> Instance() { return As<FBConnector>(BeaconClient::SN()); }  // null elsewhere
  void Construct() override;

  int NetworkId() const override { return Network::FACEBOOK; }
  void Override(const std::string& uid, const Var& data) override;  // with an "accessToken"
  bool SupportsRecommendedList() const override { return true; }
  bool SupportsLikeFeature() const override { return true; }

  // A dialog of the page: {"method": …, …}. Null when the player thinks better of it.
  void ShowDialog(Bag parameters, OpenCalls::Answer callback);
  void SendUserRequestToSnuids(const std::vector<std::string>& to, const std::string& message,
                               OnSent callback) override;
  void DeleteRequest(const std::string& requestId, OpenCalls::Answer callback = nullptr);
  void PostPhoto(const Bytes& jpeg, const Ref<platform::Bitmap>& bitmap, const std::string& caption,
                 std::function<void(const std::optional<std::string>&)> callback) override;
  void RequestPermission(const std::string& permissions, OnPermission callback) override;
  void RequestPostPhotoPermission(OnPermission callback) override;
  void GetUserPermissions(std::function<void(const std::map<std::string, bool>&)> callback);

  // On the player's wall, or a friend's. The service hears of what was posted. In a dialog the player may
  // write something else, so that isn't told.
  struct FeedPost {
    std::string Message, Link;                        // one of them at least
    std::string Picture, Name, Caption, Description;  // of the link
    std::string ActionName, ActionLink;               // both or none
  };
  void Post(const std::string& messageGuid, const FeedPost& post, OpenCalls::Answer callback = nullptr,
            BeaconClient::BeaconPostTracking tracking = {}, const std::string& toSnuid = "me");
  void ShowPost(const FeedPost& post, OpenCalls::Answer callback = nullptr);
  void PostOpenGraph(const std::string& objectName, const std::string& objectUrl, const std::string& action,
                     const std::string& nameSpace, OpenCalls::Answer callback = nullptr);
  void SendAppRequest(const std::string& toSnuid, const std::string& message, const std::string& data = "",
                      OpenCalls::Answer callback = nullptr);
  void LikeObject(const std::string& objectId, OpenCalls::Answer callback = nullptr);
  Signal<> OnPost, OnAppRequest, OnUserRequest, OnDeleteRequest;

  // What the graph says of the player, by the name of the field; null when it says nothing.
  void AskAboutPlayer(const std::string& field, OpenCalls::Answer callback);
  void LoadThirdPartyId(std::function<void()> callback);
  const std::optional<std::string>& ThirdPartyId() const { return fThirdPartyId; }
  void RequestIsEligibleForPromotion(std::function<void(bool)> callback);
  bool LikesPage() const;

  Signal<> OnFBShow, OnFBHide;                                    // the page's own things over the game
  std::function<std::string()> ExportScreenshot = GPUScreenShot;  // what the page gets when it asks for one

 protected:
  void AskGraph(const std::string& path, const Bag& parameters, OpenCalls::Answer callback) override;

 private:
  void Ask(const std::string& method, const std::string& path, Bag parameters, OpenCalls::Answer callback);
  void OfferCallbacks();
  void CheckPermissions();

  std::string fAccessToken;
  std::optional<std::string> fThirdPartyId;
};

}  // namespace beacon
