#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/core/Event.h"
#include "engine/core/Shared.h"
#include "engine/core/Task.h"
#include "native/desktop/PhoneSettings.h"

namespace Native {

class DesktopPhone;

/// A store that takes no money. It sells whatever the game asks it about, remembers every purchase, and sends those
/// that the game has not confirmed again at every start.
class DesktopStore : public SharedObject {
 public:
  /// What the shop calls a pack, in the player's language. The game sets it; a pack without a title is asked about by
  /// the end of its id.
  static inline std::function<Text(const Text& id)> FindTitle;

  /// Something was paid or refunded.
  Event<> OnOwnershipChanged;

  explicit DesktopStore(DesktopPhone& phone);

  bool HasRemovedAds() const;
  /// False when the pack was never paid.
  bool Refund(const std::string& id);
  /// The game has lost its data: the next start sends it all that lasts.
  void ForgetConfirmations();
  /// All that the game has saved is on the disk, and with it what it has confirmed or lost by a refund. Before that, a
  /// pack that it confirmed counts as paid only: the next start would send it again, and so a refund.
  void FinishDeliveries();

 private:
  /// A pack as the game describes it.
  struct Product {
    static constexpr int Consumable = 0;
    static constexpr int Subscription = 2;

    std::string Id;
    int Type = Consumable;
    bool RemovesAds = false;

    template <class Json>
    void Members(Json& json) {
      json("id", Id)("t", Type)("rA", RemovesAds);
    }
  };

  MEMBER_ENUM(Stage, Pending, Paid, Confirmed);

  struct Order {
    Product Pack;
    std::string TransactionId;
    double Price = 0;
    Stage Reached = Stage::Pending;
    bool IsOnItsWay = false;  // confirmed by the game, which may not have it on the disk yet

    bool IsPaid() const { return Reached != Stage::Pending; }
    bool IsConsumed() const { return Pack.Type == Product::Consumable && (IsOnItsWay || Reached == Stage::Confirmed); }

    template <class Json>
    void Members(Json& json) {
      json("pack", Pack)("transactionId", TransactionId)("price", Price)("stage", Reached);
    }
  };

  List<Order> ReadOrders(const std::string& saved);
  bool IsPaidUser() const;
  PackSettings GetPackSettings(const std::string& id) const;
  std::string FormatPrice(double price) const;
  static std::string GetTitle(const std::string& id);
  /// Of a subscription it names both prices.
  std::string GetQuestion(const Product& product) const;
  /// The pack's order that is not used up, or null.
  Order* FindOpenOrder(const std::string& id);

  void LoadStoreData(std::string_view request);
  void SendStoreData(const List<Product>& products);
  void SendOpenOrders();
  void SendAllThatLasts();
  Task<> Buy(std::string id);
  Task<> OfferToCancel(std::string id);
  void Settle(const std::string& id, PurchaseOutcome outcome);
  void Confirm(const std::string& id);
  void SendOrder(const Order& order);
  void SendFailure(const std::string& id, const char* errorId);
  void SaveOrders();

  DesktopPhone& _phone;
  std::map<std::string, Product> _products;  // those on sale
  std::vector<Order> _orders;
  List<std::string> _refunds;  // packs; the game may not have heard of it yet, or not have it on the disk
  bool _hasSentOpenOrders = false;
  bool _wasPaidUser = false;  // as the game last heard it
};

}  // namespace Native
