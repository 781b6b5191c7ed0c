#include "beacon/sn/Networks.h"

#include "beacon/sn/android/AndroidBilling.h"
#include "beacon/sn/android/AndroidConnector.h"
#include "beacon/sn/fb/FBPayments.h"
#include "beacon/sn/ok/OKConnector.h"
#include "beacon/sn/portal/PortalConnector.h"
#include "beacon/sn/vk/VKConnector.h"
#include "platform/extension/Extensions.h"

namespace beacon {

static void PlayInFacebook(const Networks::OnReady& ready) {
  const Ref<FBConnector> connector = Make<FBConnector>();
  ready(connector, Make<FBPayments>(connector));
}

static Ref<AndroidConnector>& ThePhone() { return Context::Of<Ref<AndroidConnector>>(); }

static void PlayOnAndroid(const Networks::OnReady& ready) {
  const bool hasStore = platform::Extensions::Current().store->isSupported();
  const Ref<AndroidBilling> store = hasStore ? Make<AndroidBilling>() : nullptr;
  ThePhone() = Make<AndroidConnector>();
  ThePhone()->SoftInit([store, ready] { ready(ThePhone(), store); });
}

// For those that take payments themselves.
template <class T>
static void PlayIn(const Networks::OnReady& ready) {
  const Ref<T> connector = Make<T>();
  ready(connector, connector);
}

const Networks::Maker* Networks::Find(int network) {
  static const std::map<int, Maker> kBuiltIn = {
      {Network::FACEBOOK, PlayInFacebook},
      {Network::KONGREGATE, PortalConnector::PlayInKongregate},
      {Network::ANDROID, PlayOnAndroid},
      {Network::YAHOO, PortalConnector::PlayInYahoo},
      {Network::ODNOKLASSNIKI, PlayIn<OKConnector>},
      {Network::VKONTAKTE, PlayIn<VKConnector>},
  };
  const Maker& registered = Registered()[network];
  if (registered) return &registered;
  const auto found = kBuiltIn.find(network);
  return found == kBuiltIn.end() ? nullptr : &found->second;
}

}  // namespace beacon
