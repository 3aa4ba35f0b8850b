#include "game/serialization/PromoOffer.h"

#include "engine/core/Format.h"
#include "game/serialization/GameWallOffers.h"
#include "game/serialization/HubRecords.h"
#include "game/shell/util/BuildConfig.h"

namespace Corvane::Enterprise {

std::string PromoOffer::ToString() const {
  return Format("[PromoOffer: Id={0}, Name={1}, Surface={2}]", GetId(), GetName(), GetSurface());
}

std::string HubOffer::ToString() const { return Format("[HubOffer: Id={0}, Name={1}]", GetId(), GetName()); }

std::string WelcomeScreenOffer::ToString() const {
  return Format("[WelcomeScreenOffer: Id={0}, IconUrl={1}]", GetId(), GetIconUrl());
}

std::string GameWallOffer::ToString() const {
  return Format("[GameWallOffer: Id={0}, Name={1}], Type={2}]", GetId(), GetName(), GetOfferType());
}

Text GameWallCrossPromoOffer::GetIconUrl() const {
  if (IconUrlVal) return IconUrlVal;
  return Format("{0}/gw/{1}_icon.png", BuildConfig::PromoContentServer, AppId);
}

MiniGameProperties::MiniGameProperties(bool showNotification, int unlockLevel, int unlockCurrency, bool unlockVideoAd)
    : _showNotification(showNotification),
      _unlockLevel(unlockLevel),
      _unlockCurrency(unlockCurrency),
      _unlockVideoAd(unlockVideoAd) {
  if (unlockLevel < 0) throw OutOfRangeError("Cannot be negative: unlockLevel");
  if (unlockCurrency < 0) throw OutOfRangeError("Cannot be negative: unlockCurrency");
}

}  // namespace Corvane::Enterprise
