// What the program uses of other makers' systems. None of them is here, so scripted stand-ins play their
// part; a port to a phone or a portal puts the real ones in their place before the first turn.
#pragma once

#include "platform/extension/Advertising.h"
#include "platform/extension/Portals.h"
#include "platform/extension/Sharing.h"
#include "platform/extension/StoreBilling.h"

namespace platform {

struct Extensions {
  static Extensions& Current() { return Context::Of<Extensions>(); }

  Ref<AdColony> adColony = Make<ScriptedAdColony>();
  Ref<Vungle> vungle = Make<ScriptedVungle>();
  Ref<Sharing> sharing = Make<ScriptedSharing>();
  Ref<StoreBilling> store = Make<ScriptedStore>();
  Ref<KongregateClient> kongregate = Make<ScriptedKongregate>();
  Ref<YahooClient> yahoo = Make<ScriptedYahoo>();
};

}  // namespace platform
