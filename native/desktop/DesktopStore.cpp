#include "native/desktop/DesktopStore.h"

#include <algorithm>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"
#include "native/desktop/DesktopPhone.h"
#include "native/screens/PhoneDialog.h"

namespace Native {

DesktopStore::DesktopStore(DesktopPhone& phone) : _phone(phone) {
  if (Text saved = phone.Memory.Get("orders")) _orders = ReadOrders(*saved).Items();
  if (const Text saved = phone.Memory.Get("refunds")) _refunds = TryFromJson<List<std::string>>(*saved);
  if (!_refunds) _refunds = List<std::string>();
  _wasPaidUser = IsPaidUser();

  Service& store = phone.Provide("getPurchaseManagerWrapper");
  store.Define("isPaidUser", [this] { return IsPaidUser(); });
  store.Define("isStoreAvailable", [this] { return _phone.Settings.HasStore; });
  store.Define("startLoadingStoreDataWithType", [this](const Text& request) { LoadStoreData(*request); });
  store.Define("startBuying", [this](const Text& id, const Text& /*type*/, const Text& /*config*/) { Buy(*id); });
  store.Define("confirmPurchaseProcessed", [this](const Text& id) { Confirm(*id); });
  store.Define("startRestoring", [this] { SendAllThatLasts(); });
  store.DefineConstant("isSubscriptionCenterAvailable", true);
  store.Define("openSubscriptionCenter", [this](const Text& id) { OfferToCancel(*id); });
}

List<DesktopStore::Order> DesktopStore::ReadOrders(const std::string& saved) {
  if (List<Order> orders = TryFromJson<List<Order>>(saved)) return orders;

  const Text copy = _phone.Memory.GetFromCopy("orders");
  const List<Order> orders = TryFromJson<List<Order>>(copy.OrEmpty());
  _phone.Memory.Set("damagedOrders", saved);
  if (!orders) {
    _phone.Memory.Remove("orders");
    Log::Error("The store's orders can't be read, and are kept aside.");
    return {};
  }
  _phone.Memory.Set("orders", ToJson(orders));
  Log::Warning("The store's orders are damaged, and kept aside; their copy is used.");
  return orders;
}

bool DesktopStore::IsPaidUser() const { return std::ranges::any_of(_orders, &Order::IsPaid); }

bool DesktopStore::HasRemovedAds() const {
  return std::ranges::any_of(_orders, [](const Order& order) { return order.IsPaid() && order.Pack.RemovesAds; });
}

PackSettings DesktopStore::GetPackSettings(const std::string& id) const {
  PackSettings pack = _phone.Settings.Packs.GetOrDefault(id);
  if (!pack.Price) pack.Price = _phone.Settings.Price;
  if (!pack.Purchase) pack.Purchase = _phone.Settings.Purchase;
  return pack;
}

std::string DesktopStore::FormatPrice(double price) const { return Format(_phone.Settings.PriceFormat, price); }

std::string DesktopStore::GetTitle(const std::string& id) {
  if (const Text title = FindTitle ? FindTitle(id) : Text(); !title.IsNullOrEmpty()) return *title;

  std::string name = id.substr(id.rfind('.') + 1);
  std::ranges::replace(name, '_', ' ');
  return name;
}

DesktopStore::Order* DesktopStore::FindOpenOrder(const std::string& id) {
  auto found =
      std::ranges::find_if(_orders, [&](const Order& order) { return order.Pack.Id == id && !order.IsConsumed(); });
  return found == _orders.end() ? nullptr : &*found;
}

void DesktopStore::LoadStoreData(std::string_view request) {
  const auto products = FromJson<List<Product>>(request);
  products.RemoveAll([this](const Product& product) { return !GetPackSettings(product.Id).IsListed; });
  for (const Product& product : products) _products[product.Id] = product;

  SendStoreData(products);
  if (!std::exchange(_hasSentOpenOrders, true)) SendOpenOrders();
}

void DesktopStore::SendStoreData(const List<Product>& products) {
  JsonValue entries = JsonValue::MakeArray();
  for (const Product& product : products) {
    const PackSettings pack = GetPackSettings(product.Id);
    Order* order = FindOpenOrder(product.Id);
    JsonValue& entry = entries.Items().emplace_back(JsonValue::MakeObject());
    entry.Set("id", product.Id);
    entry.Set("formattedPrice", FormatPrice(*pack.Price));
    entry.Set("subscribed", product.Type == Product::Subscription && order && order->IsPaid());
    entry.Set("price", *pack.Price);
    if (!pack.IntroductoryPrice) continue;
    entry.Set("formattedIntroductoryPrice", FormatPrice(*pack.IntroductoryPrice));
    entry.Set("introductoryPrice", *pack.IntroductoryPrice);
  }
  _phone.Send("_OnStoreDataLoad", entries.ToText());
}

void DesktopStore::SendOpenOrders() {
  for (const std::string& id : _refunds) _phone.Send("_OnIapRefundReceived", id);
  for (const Order& order : std::vector(_orders)) {
    if (order.Reached == Stage::Paid) SendOrder(order);
    if (order.Reached != Stage::Pending) continue;

    // The user agreed when the order was placed.
    const PurchaseOutcome outcome = *GetPackSettings(order.Pack.Id).Purchase;
    const bool goesThrough = outcome == PurchaseOutcome::Ask || outcome == PurchaseOutcome::AfterRestart;
    Settle(order.Pack.Id, goesThrough ? PurchaseOutcome::Succeed : outcome);
  }
}

std::string DesktopStore::GetQuestion(const Product& product) const {
  const PackSettings pack = GetPackSettings(product.Id);
  const char* words = "Buy \"{0}\" for {1}?\nThis store takes no real money.";
  if (product.Type == Product::Subscription) {
    words = pack.IntroductoryPrice
                ? "Subscribe to \"{0}\"?\n{1} for the first month, then {2} a month. This store takes no real money."
                : "Subscribe to \"{0}\"?\n{1} a month. This store takes no real money.";
  }
  return Format(_phone.Translate(words), GetTitle(product.Id),
                FormatPrice(pack.IntroductoryPrice.value_or(*pack.Price)), FormatPrice(*pack.Price));
}

void DesktopStore::SendAllThatLasts() {
  if (!_phone.Settings.HasStore) return;
  ForgetConfirmations();
  for (const Order& order : std::vector(_orders)) {
    if (order.Reached == Stage::Paid) SendOrder(order);
  }
}

Task<> DesktopStore::Buy(std::string id) {
  if (!_phone.Settings.HasStore || !_products.contains(id)) co_return SendFailure(id, "FAILURE");

  const PackSettings pack = GetPackSettings(id);
  const double price = pack.IntroductoryPrice.value_or(*pack.Price);
  PurchaseOutcome outcome = *pack.Purchase;
  if (outcome == PurchaseOutcome::Ask && !FindOpenOrder(id)) {
    const Task<bool> question = PhoneDialog::Ask(_phone.Translate("Store"), GetQuestion(_products[id]));
    outcome = co_await question ? PurchaseOutcome::Succeed : PurchaseOutcome::Cancel;
  }

  // Nothing is sold twice: what is owned or under way is only told again.
  if (Order* order = FindOpenOrder(id)) co_return SendOrder(*order);
  _orders.push_back(
      {_products[id], Format("desktop.{0}.{1}", Clock::GetUtcNow().ToUnixMilliseconds(), _orders.size()), price});
  Settle(id, outcome);
}

void DesktopStore::Settle(const std::string& id, PurchaseOutcome outcome) {
  Order* order = FindOpenOrder(id);
  if (outcome == PurchaseOutcome::Cancel || outcome == PurchaseOutcome::Fail) {
    _orders.erase(_orders.begin() + (order - _orders.data()));
    SendFailure(id, outcome == PurchaseOutcome::Cancel ? "CANCELED" : "FAILURE");
  } else {
    if (outcome != PurchaseOutcome::Pending) order->Reached = Stage::Paid;
    if (outcome != PurchaseOutcome::AfterRestart) SendOrder(*order);
  }
  SaveOrders();
}

void DesktopStore::Confirm(const std::string& id) {
  Order* order = FindOpenOrder(id);
  if (order) order->IsOnItsWay = order->Reached == Stage::Paid;
}

void DesktopStore::FinishDeliveries() {
  bool hasFinishedAny = false;
  for (Order& order : _orders) {
    if (!std::exchange(order.IsOnItsWay, false)) continue;
    order.Reached = Stage::Confirmed;
    hasFinishedAny = true;
  }
  if (hasFinishedAny) _phone.Memory.Set("orders", ToJson(List<Order>(_orders)));

  if (_refunds.IsEmpty() || _phone.HasMessages()) return;
  _refunds.Clear();
  _phone.Memory.Remove("refunds");
}

bool DesktopStore::Refund(const std::string& id) {
  if (!std::erase_if(_orders, [&](const Order& order) { return order.Pack.Id == id && order.IsPaid(); })) return false;
  _refunds.Add(id);
  _phone.Memory.Set("refunds", ToJson(_refunds));
  _phone.Send("_OnIapRefundReceived", id);
  SaveOrders();
  return true;
}

Task<> DesktopStore::OfferToCancel(std::string id) {
  const std::string title = _phone.Translate("Subscriptions");
  const Order* order = FindOpenOrder(id);
  if (!order || !order->IsPaid()) {
    PhoneDialog::Tell(title, _phone.Translate("On a phone, the store's page for your subscription opens here."));
    co_return;
  }
  const std::string words = _phone.Translate("Cancel \"{0}\"?\nIn this store it ends at once.");
  const Task<bool> question = PhoneDialog::Ask(title, Format(words, GetTitle(id)));
  if (co_await question) Refund(id);
}

void DesktopStore::ForgetConfirmations() {
  for (Order& order : _orders) {
    if (!order.IsPaid() || order.IsConsumed()) continue;
    order.Reached = Stage::Paid;
    order.IsOnItsWay = false;
  }
  SaveOrders();
}

void DesktopStore::SendOrder(const Order& order) {
  JsonValue message = JsonValue::MakeObject();
  message.Set("id", order.Pack.Id);
  if (!order.IsPaid()) return _phone.Send("_OnBuyPending", message.ToText());

  message.Set("transactionId", order.TransactionId);
  message.Set("price", order.Price);
  message.Set("currencyId", _phone.Settings.Currency);
  message.Set("receiptData", "");
  message.Set("payload", "");
  _phone.Send("_OnBuyComplete", message.ToText());
}

void DesktopStore::SendFailure(const std::string& id, const char* errorId) {
  JsonValue message = JsonValue::MakeObject();
  message.Set(id, errorId);
  _phone.Send("_OnBuyFail", message.ToText());
}

void DesktopStore::SaveOrders() {
  _phone.Memory.Set("orders", ToJson(List<Order>(_orders)));
  const bool isPaidUser = IsPaidUser();
  if (std::exchange(_wasPaidUser, isPaidUser) != isPaidUser) _phone.SendFlag("_OnPaidUserStatusChanged", isPaidUser);
  OnOwnershipChanged.Raise();
}

}  // namespace Native
