/*
 * Gives offers their text form. The base version asks the virtual getters, so a kind without its
 * own version still prints its own values; the two kinds here replace it and leave out the
 * surface, which their label tells.
 */
#include "game/serialization/PromoOffer.h"

#include "engine/core/Format.h"
#include "game/serialization/HubRecords.h"

namespace Corvane::Enterprise {

std::string PromoOffer::ToString() const {
  return Format("[PromoOffer: Id={0}, Name={1}, Surface={2}]", GetId(), GetName(), GetSurface());
}

std::string HubOffer::ToString() const { return Format("[HubOffer: Id={0}, Name={1}]", GetId(), GetName()); }

std::string WelcomeScreenOffer::ToString() const {
  return Format("[WelcomeScreenOffer: Id={0}, IconUrl={1}]", GetId(), GetIconUrl());
}

}  // namespace Corvane::Enterprise
