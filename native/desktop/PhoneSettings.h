#pragma once

#include <filesystem>
#include <string>
#include <string_view>

#include "engine/json/JsonRecord.h"
#include "native/Value.h"

namespace Native {

/// What the user says to a question of the phone. All but `Ask` answer without a dialog; `Never` is a no that
/// forbids asking again.
ENUM(Answer, Ask, Yes, No, Never);

/// `Pending` lasts until a start at which the setting says something else. With `AfterRestart` the purchase is paid,
/// but the game hears of it only at its next start.
ENUM(PurchaseOutcome, Ask, Succeed, Cancel, Fail, Pending, AfterRestart);

/// With `NoFill` an ad never loads; with `Drop` it loads, and is cancelled when it should show.
ENUM(AdOutcome, Show, NoFill, Drop);

/// Where one pack differs from the store's defaults.
struct PackSettings {
  bool IsListed = true;
  std::optional<double> Price;
  std::optional<double> IntroductoryPrice;
  std::optional<PurchaseOutcome> Purchase;

  template <class Json>
  void Members(Json& json) {
    json("isListed", IsListed)("price", Price)("introductoryPrice", IntroductoryPrice)("purchase", Purchase);
  }
};

/// How the desktop's phone behaves. README.md tells what each key means.
struct PhoneSettings {
  std::string AppVersion;
  std::string StoreGroup = "googleplay";
  std::string Publisher = "corvane";
  std::string Language = "en";
  std::string Country = "US";
  std::string ServerBaseUrl = "https://backend.corvane.example";
  std::string InAppEvent;
  float Volume = 1;
  std::optional<float> Density;
  Text Opener;
  Text Gallery;
  Text Microphone;

  Text CachedConfiguration;
  Text FreshConfiguration;

  bool HasStore = true;
  std::string Currency = "USD";
  std::string PriceFormat = "${0:F2}";
  double Price = 1.99;
  PurchaseOutcome Purchase = PurchaseOutcome::Ask;
  OrderedMap<std::string, PackSettings> Packs;

  bool HasAds = true;
  AdOutcome Ads = AdOutcome::Show;
  float AdSeconds = 4;

  OrderedMap<std::string, Answer> Permissions;
  Answer Consent = Answer::No;
  bool HasPlayTimeLimits = false;
  Text SupportMessage;
  float PostLoadingSeconds = 0.25f;

  /// Takes over the keys that the JSON has. Files that it names are looked for in `folder`. Throws, and changes
  /// nothing, when it can't be read or has an unknown key.
  void Change(std::string_view json, const std::filesystem::path& folder = {});

  template <class Json>
  void Members(Json& json) {
    json("appVersion", AppVersion)("storeGroup", StoreGroup)("publisher", Publisher)("language", Language);
    json("country", Country)("serverBaseUrl", ServerBaseUrl)("inAppEvent", InAppEvent)("volume", Volume);
    json("density", Density)("opener", Opener)("gallery", Gallery)("microphone", Microphone);
    json("cachedConfiguration", CachedConfiguration)("freshConfiguration", FreshConfiguration);
    json("hasStore", HasStore)("currency", Currency)("priceFormat", PriceFormat)("price", Price);
    json("purchase", Purchase)("packs", Packs)("hasAds", HasAds)("ads", Ads)("adSeconds", AdSeconds);
    json("permissions", Permissions)("consent", Consent)("hasPlayTimeLimits", HasPlayTimeLimits);
    json("supportMessage", SupportMessage)("postLoadingSeconds", PostLoadingSeconds);
  }
};

}  // namespace Native
