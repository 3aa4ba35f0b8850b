/*
 * Keeps a sale's countdown current by listening to the sales' manager while enabled. ShowFor picks
 * the colours and passes the sale's id to Init, which shows the known time at once and leaves a
 * request for Update to carry out. Update then asks the manager to announce, and the announcement
 * comes back through UpdateCountdownTime.
 */
#include "game/screens/shop/sale/SpecialEventTimerComponent.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/platform/localization/RichTextLocalizer.h"

namespace Corvane::World {

void SpecialEventTimerComponent::Init(const Text& eventId) {
  _eventId = eventId;
  AskForAnnouncement();
}

void SpecialEventTimerComponent::Init(const Text& eventId, Color textColorOverride, Color backgroundColorOverride) {
  Paint({textColorOverride, textColorOverride, backgroundColorOverride});
  Init(eventId);
}

void SpecialEventTimerComponent::ShowFor(Ref<IapShopSpecialSaleListingCategory> sale) {
  GetOwner()->SetActive(sale != nullptr);
  if (!sale) return;

  if (sale->GetOverrideIapShopHeaderTimerColors()) {
    return Init(sale->GetId(), sale->GetTimerTextColorOverride(), sale->GetTimerBackgroundColorOverride());
  }
  // Colours are kept only once something has been painted over; until then the authored ones are
  // still in place and need no restoring. A reused timer would otherwise carry the previous sale's
  // colours.
  if (_authoredColors) Paint(*_authoredColors);
  Init(sale->GetId());
}

void SpecialEventTimerComponent::UpdateCountdownTime() {
  Ref<IapShopSpecialSaleListingCategory> sale;
  // The sale is looked up by id each time, so one that has ended, or has no remaining time, hides
  // the text instead of leaving an old countdown.
  const bool isActive = ManagerSystem::Instance()->GetSpecialSaleEventManager()->TryGetActiveEventById(_eventId, sale);
  const std::optional<TimeSpan> remaining = isActive ? sale->GetCurrentRemainingTimeSpan() : std::nullopt;
  _timerText->GetOwner()->SetActive(remaining.has_value());
  if (!remaining) return;

  RichTextExtensions::SetLocalizedText(_timerText, IapUtils::GetLongFormattedCountdownWithoutSecondsText(*remaining));
}

void SpecialEventTimerComponent::Enabled() {
  _announced = ManagerSystem::Instance()->GetSpecialSaleEventManager()->UpdateDurationTimersAction.Add(
      this, &SpecialEventTimerComponent::UpdateCountdownTime);
  AskForAnnouncement();
}

void SpecialEventTimerComponent::Update() {
  // The flag is cleared before the manager is called, so a request made during the announcement
  // survives for a later Update.
  if (!std::exchange(_isAnnouncementDue, false)) return;
  ManagerSystem::Instance()->GetSpecialSaleEventManager()->TryTriggerUpdateDurationTimersAction();
}

void SpecialEventTimerComponent::Paint(const Colors& colors) {
  // The authored colours must be read before the first overwrite; later paintings skip this, or
  // they would keep a sale's colours as the authored ones.
  if (!_authoredColors)
    _authoredColors = {_timerText->GetColor(), _timerImage->GetColor(), _backgroundImage->GetColor()};
  _timerText->SetColor(colors.Text);
  _timerImage->SetColor(colors.Clock);
  _backgroundImage->SetColor(colors.Background);
}

// The manager may find that the sale is over, and refresh the screen. That must not happen while the screen is filling
// this timer's tile, so the last known time serves until the next update.
void SpecialEventTimerComponent::AskForAnnouncement() {
  _isAnnouncementDue = true;
  UpdateCountdownTime();
}

REGISTER(SpecialEventTimerComponent)

}  // namespace Corvane::World
