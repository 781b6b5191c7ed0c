// The store of a phone: what it sells, what the player owns, and buying. All it sells is used up: a
// thing can't be bought again before the game has consumed it.
#pragma once

#include "platform/Device.h"
#include "platform/Scripted.h"
#include "platform/data/Result.h"

namespace platform {

class StoreBilling : public Object {
 public:
  struct Item {
    std::string id, title, price;  // as the store shows it, "1.99 €"
  };
  struct Purchase {
    std::string itemId, orderId, token, signature, type;
    std::string payload;  // what the buyer said with it
    std::string json;     // the store's own record, with "purchaseState"
  };
  struct Refusal {
    std::string error;
    int id;
  };

  virtual bool isSupported() const = 0;
  virtual void create() = 0;  // throws when there is one already
  virtual void start(const std::string& publicKey) = 0;
  virtual void loadItems(const std::vector<std::string>& ids) = 0;
  virtual void loadInventory() = 0;
  virtual void purchase(const std::string& id, const std::string& payload) = 0;
  virtual void consume(const std::string& id) = 0;

  Signal<const std::string&> onReady;  // with a JSON text
  Signal<> onNotSupported;
  Signal<const Result<std::vector<Item>>&> onItems;
  Signal<const Result<std::vector<Purchase>>&> onInventory;
  Signal<const std::vector<Purchase>&> onPurchase;
  Signal<const Refusal&> onPurchaseFailed;
  Signal<const Result<std::string>&> onConsumed;  // the item's id
};

// The stand-in. "start", "items", "inventory", "purchase" and "consume" answer by script. What was bought
// outlives the program.
class ScriptedStore : public StoreBilling, public Scripted {
 public:
  bool hasPhone = !Device::Current().isInPage;
  std::vector<Purchase> owned;  // bought and not consumed yet

  void Construct() override;
  bool isSupported() const override { return hasPhone; }
  void create() override;
  void start(const std::string& publicKey) override;
  void loadItems(const std::vector<std::string>& ids) override;
  void loadInventory() override;
  void purchase(const std::string& id, const std::string& payload) override;
  void consume(const std::string& id) override;

 private:
  void Remember();
  bool fIsCreated = false;
};

}  // namespace platform
