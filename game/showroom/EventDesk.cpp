/*
 * Sends sample analytics events and shows what becomes of them. Each handler builds an event and
 * gives it to Post; if the event builder adds it, OnAddEvent brings the finished line back to
 * ShowLine. The switch works through a remote configuration, and is set again from the groups that
 * are then active.
 */
#include "game/showroom/EventDesk.h"

#include "game/analytics/events/CharacterEvents.h"
#include "game/analytics/events/GiftEvents.h"
#include "game/analytics/events/MediaEvents.h"
#include "game/analytics/events/ObjectEvents.h"
#include "game/analytics/events/SceneEvents.h"
#include "game/platform/events/BigQueryManager.h"
#include "game/platform/timing/AppTiming.h"

namespace Corvane::Showroom {

using Enterprise::BigQueryEventBuilder;

void EventDesk::Started() {
  _eventAdded = BigQueryEventBuilder::OnAddEvent.Add(this, &EventDesk::ShowLine);
  _root = FrameworkRoot::Start();
  _activeGroupsChanged = _root->Analytics->OnActiveGroupsChanged.Add(this, &EventDesk::ShowActiveGroups);
  // Shows the groups that are active already, as the subscription only tells of later changes.
  ShowActiveGroups();
}

void EventDesk::Post(const Enterprise::IBqEvent& event) {
  // Written before the event is posted: the other way round, it would overwrite the line that
  // ShowLine has just put there.
  _line->SetText("Dropped: the configuration doesn't name this event's group.");  // stays unless a line comes
  event.Post();
}

void EventDesk::ShowLine(const std::string& line) {
  // A line has no blanks at which it could wrap.
  std::string spaced;
  // Puts a blank after each comma, so "a,b" becomes "a, b". Only the shown text changes, not the
  // event.
  for (char letter : line) spaced += letter == ',' ? ", " : std::string(1, letter);
  _line->SetText(spaced);
}

void EventDesk::ShowActiveGroups() {
  // Without notice, since a notice would run the switch's own handler and send another
  // configuration.
  _objectEventsSwitch->SetIsOnWithoutNotice(BigQueryEventBuilder::IsGroupActive("object"));
}

int64_t EventDesk::GetRunningMilliseconds() const {
  // The cast drops the fraction: 1234.9 becomes 1234.
  return static_cast<int64_t>(_root->Timing->GetFirstStartRunningDuration().GetTotalMilliseconds());
}

void EventDesk::TapProp(Ref<Transform> prop) {
  const Vector3 place = prop->GetPosition();
  const auto description = MakeShared<World::TappingDescriptionData>();
  description->SceneId = "showroom";
  description->Interaction = "fidget";
  // Only x and y of the prop's place are sent; its depth is left out.
  description->Coordinates =
      MakeShared<World::TappingCoordinatesData>(MakeShared<World::TapEndCoordinatesData>(place.x, place.y));
  description->PropLabel = {"Toy"};
  Post(World::ObjectTap::Create(GetRunningMilliseconds(), prop->GetName(), description));
}

void EventDesk::SelectLocation(const std::string& mapId) {
  Post(World::SceneSelect::Create(GetRunningMilliseconds(), mapId, World::SceneSelect::LockedStatusEnum::Unlocked));
}

void EventDesk::SelectEmoji(const std::string& emojiId) { Post(World::EmojisSelect::Create("default", emojiId)); }

// Counted up before it is passed, so the first claim carries 1. The count also rises when the
// event is dropped.
void EventDesk::ClaimGift() { Post(World::DailyGiftClaim::Create(GetRunningMilliseconds(), "teddy", ++_claimedGifts)); }

void EventDesk::SaveRecording() { Post(World::RecordingSave::Create()); }

void EventDesk::SetAreObjectEventsActive(bool areActive) {
  // Sends a whole configuration text that names either the one group or none.
  FrameworkRoot::SendConfiguration(areActive ? R"({"activeEventGroups":["object"]})" : R"({"activeEventGroups":[]})");
}

REGISTER(EventDesk, &EventDesk::TapProp, &EventDesk::SelectLocation, &EventDesk::SelectEmoji, &EventDesk::ClaimGift,
         &EventDesk::SaveRecording, &EventDesk::SetAreObjectEventsActive)

}  // namespace Corvane::Showroom
