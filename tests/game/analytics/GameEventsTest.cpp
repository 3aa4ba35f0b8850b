/*
 * Compares the line sent for an event, byte for byte, with the JSON expected. An event is made by
 * Create or filled field by field, and its values go into numbered slots, with a record packed
 * into one more slot as a string. Each expected line ends in one of three shared tails, which
 * differ in the flags for on-demand and immediate events. On-demand events need their group
 * switched on before LineOf. The records are also read back from JSON and written again.
 */
#include "game/analytics/events/AppEvents.h"
#include "game/analytics/events/CharacterEvents.h"
#include "game/analytics/events/CreatorEvents.h"
#include "game/analytics/events/GiftEvents.h"
#include "game/analytics/events/MediaEvents.h"
#include "game/analytics/events/ObjectEvents.h"
#include "game/analytics/events/SceneEvents.h"
#include "game/analytics/events/ShopEvents.h"
#include "game/analytics/events/VideoOfferEvents.h"
#include "tests/support/PostedEvents.h"
#include "tests/support/RecordForms.h"

namespace Corvane::World::GameEventsTest {

using namespace Testing;

// The tails below are built from this at start-up, in the order of the file, so it has to stand
// before them.
const std::string stamp = R"("wifi":2,"rts":1767268800000,"rtzo":0,)";
const std::string always = stamp + R"("oDE":false,"immediate":false})";
const std::string immediate = stamp + R"("oDE":false,"immediate":true})";
const std::string onDemand = stamp + R"("oDE":true,"immediate":false})";

TEST("Numbers and texts go into their slots: zero and empty text are written, absent text is not") {
  CHECK(LineOf(RecordingSave::Create()) == R"({"gid":"recording","eid":"save",)" + always);

  // The duration doesn't fit into 32 bits, and the 0 in p3 must be written and not taken for a
  // missing value.
  CHECK(LineOf(ScreenScreenEnter::Create(5'000'000'000, "WorldMap_Base", "farm", 0, 250)) ==
        R"({"gid":"screen","eid":"screen-enter","res":5000000000,"p1":"WorldMap_Base","p2":"farm","p3":0,"p4":250,)" +
            always);

  // The expected text is a raw string, so the backslash before the quote is really in the line.
  // The empty text still gets its slot p5.
  CHECK(LineOf(GiftCodeRedeem::Create("SUN\"NY", "valid", "")) ==
        R"({"gid":"gift-code","eid":"redeem","p1":"SUN\"NY","p2":"valid","p5":"",)" + always);

  // The null text leaves out p2 altogether, while p5 after it keeps its number.
  CHECK(LineOf(IapItemItemPending::Create("IapShopState", nullptr, "manual")) ==
        R"({"gid":"iap-item","eid":"item-pending","p1":"IapShopState","p5":"manual",)" + always);

  CHECK(LineOf(GameInfoLoadingTime::Create(1830)) ==
        R"({"gid":"game-info","eid":"loading-time","p3":1830,)" + immediate);
}

TEST("A member of an enumeration is sent as its text") {
  using Change = SettingsSettingsChangeMusicAndSound;
  CHECK(LineOf(Change::Create(Change::SettingsTypeEnum::Music, Change::NewSettingEnum::Off)) ==
        R"({"gid":"settings","eid":"settings-change","p1":"music","p2":"off",)" + always);

  CHECK(LineOf(NewContentRelease::Create(90, "farm", NewContentRelease::LockedStatusEnum::Unlocked)) ==
        R"({"gid":"new-content","eid":"release","res":90,"p1":"farm","p5":"unlocked",)" + always);

  using Link = SettingsSettingsClick::LinkTypeEnum;
  // The texts can't be worked out from the members' names by one rule: this one keeps its
  // capitals, the next becomes small letters with a hyphen.
  CHECK(SettingsSettingsClick::Create(Link::EULA).LinkType == "EULA");
  CHECK(SettingsSettingsClick::Create(Link::ManageSubscription).LinkType == "manage-subscription");
  // Numbers that belong to no member throw instead of sending a wrong text.
  CHECK_THROWS_AS(SettingsSettingsClick::Create(Link(8)), OutOfRangeError);
  CHECK_THROWS_AS(SettingsSettingsClick::Create(Link(-1)), OutOfRangeError);
}

TEST("A record is sent as its JSON inside a string, and none as the text null") {
  // The failed video offer below is an on-demand event and needs its group active; the other
  // events here don't.
  BigQueryEventBuilder::SetActiveGroupIds({"video-offers"});

  // The first member of the enumeration is sent as "true", so the number behind it must not be
  // mistaken for a bool. The missing record becomes the text null in quotes, where a missing text
  // would have been left out.
  CHECK(LineOf(CharacterTrayClose::Create(4000, "farm", 2, 1, CharacterTrayClose::SwipeUsedEnum(0), nullptr)) ==
        R"({"gid":"character-tray","eid":"close","res":4000,"p1":"farm","p3":2,"p4":1,"p5":"true","data":"null",)" +
            always);

  // Inside a record a missing text is written as null, as colorId shows, unlike in the event's own
  // slots.
  auto character = MakeShared<CharacterDescriptionData>("mia");
  character->EquippedItems = {MakeShared<EquippedItemsData>("head", "hair", "None", nullptr)};
  CHECK(LineOf(CharacterCreatorEnter::Create(7, "Selector", CharacterCreatorEnter::TypeOfEnterEnum(1), "mia",
                                             character)) ==
        R"({"gid":"character-creator","eid":"enter","res":7,"p1":"Selector","p2":"create","p5":"mia",)"
        R"("data":"{\"characterId\":\"mia\",\"equippedItems\":[{\"categoryId\":\"head\",\"subcategoryId\":\"hair\",)"
        R"(\"itemId\":\"None\",\"colorId\":null}]}",)" +
            always);

  // The reason is written before the provider, although the constructor takes them the other way
  // round.
  auto failure = MakeShared<FailVideoOffersData>("ads", FailVideoOffersData::FailReasonEnum::EngineTimeout);
  CHECK(LineOf(VideoOffersFail::Create("scene", "rent", "Map", failure)) ==
        R"({"gid":"video-offers","eid":"fail","p1":"scene","p2":"rent","p5":"Map",)"
        R"("data":"{\"failReason\":\"engine-timeout\",\"providerld\":\"ads\"}",)" +
            onDemand);

  // Another record has the same name.
  auto offer = MakeShared<IapItem::IapDescriptionData>(false, 2.99, -1, false, List<Text>{"None"});
  // Set after construction. The fields that nobody sets are written with their defaults, such as
  // null, 0 and false.
  offer->StoreListingType = "RestorePurchase";
  CHECK(LineOf(IapItemItemComplete::Create(0, "Base", "farm", offer)) ==
        R"({"gid":"iap-item","eid":"item-complete","res":0,"p1":"Base","p2":"farm","data":"{\"isOffline\":false,)"
        R"(\"price\":2.99,\"discountedPrice\":-1,\"isDiscounted\":false,\"offerBadgeType\":[\"None\"],)"
        R"(\"isTimerEnabled\":false,\"offerStartDate\":null,\"offerDurationInDays\":0,\"isVideo\":false,)"
        R"(\"tileType\":null,\"storeListingType\":\"RestorePurchase\",\"iapListPosition\":null}",)" +
            always);
}

TEST("An event is filled field by field, copied as a value, and posted as often as it is told") {
  BigQueryEventBuilder::SetActiveGroupIds({"object"});
  auto place = MakeShared<TappingCoordinatesData>(MakeShared<TapEndCoordinatesData>(0.1f, -2));
  ObjectTap tap;
  tap.SetObjectId("ball");
  tap.SetTappingDescriptionData(MakeShared<TappingDescriptionData>(false, "farm", "fidget", place, List<Text>()));
  ObjectTap copy = tap;
  // Changing the copy must leave the first event alone, which the last two checks rely on.
  copy.SetObjectId("drum");

  const std::string line = LineOf(tap);
  // The duration was never set and is written as 0. The coordinate 0.1f is widened to 64 bits
  // before it is written, which brings out the digits 0.10000000149011612.
  CHECK(line == R"({"gid":"object","eid":"tap","res":0,"p1":"ball","data":"{\"isBuilderMode\":false,)"
                R"(\"sceneId\":\"farm\",\"interaction\":\"fidget\",\"coordinates\":{\"end\":)"
                R"({\"x\":0.10000000149011612,\"y\":-2}},\"propLabel\":[]}",)" +
                    onDemand);
  CHECK(LineOf(tap) == line);
  CHECK(LineOf(copy) != line);
}

TEST("The records of the events come back byte for byte, but for the reason of a failed video") {
  CheckRecordsComeBack("tests/game/analytics/event-records.json");
  // This reason comes back as another one, so the record can't be in the list above. The fields
  // also come out in the record's own order and not in that of the input.
  CHECK(Rewritten("FailVideoOffersData", R"({"providerld":"ads","failReason":"native-cancel"})") ==
        R"({"failReason":"no-reward","providerld":"ads"})");
}

}  // namespace Corvane::World::GameEventsTest
