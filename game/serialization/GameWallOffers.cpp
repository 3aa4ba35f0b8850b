/*
 * Supplies the text form of game wall offers, the fallback icon address of a promoted application
 * and the range checks on mini-game unlock conditions.
 */
#include "game/serialization/GameWallOffers.h"

#include "engine/core/Format.h"
#include "game/util/BuildConfig.h"

namespace Corvane::Enterprise {

std::string GameWallOffer::ToString() const {
  return Format("[GameWallOffer: Id={0}, Name={1}], Type={2}]", GetId(), GetName(), GetOfferType());
}

Text GameWallCrossPromoOffer::GetIconUrl() const {
  if (IconUrlVal) return IconUrlVal;
  // An AppId of abc gives the path /gw/abc_icon.png below the content server's address.
  return Format("{0}/gw/{1}_icon.png", BuildConfig::PromoContentServer, AppId);
}

MiniGameProperties::MiniGameProperties(bool showNotification, int unlockLevel, int unlockCurrency, bool unlockVideoAd)
    : _showNotification(showNotification),
      _unlockLevel(unlockLevel),
      _unlockCurrency(unlockCurrency),
      _unlockVideoAd(unlockVideoAd) {
  // Throwing here abandons the object, so IsLocked never meets a negative level or currency.
  if (unlockLevel < 0) throw OutOfRangeError("Cannot be negative: unlockLevel");
  if (unlockCurrency < 0) throw OutOfRangeError("Cannot be negative: unlockCurrency");
}

}  // namespace Corvane::Enterprise
