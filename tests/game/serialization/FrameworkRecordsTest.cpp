/*
 * Pins down the written form of the framework's records: their keys, defaults, number formats and
 * log texts. Some tests run over all registered types, reading a text and writing it again, while
 * others compare single records with the exact text expected. A change of a key, a default or the
 * order of fields therefore fails here, before it meets documents that are already stored or come
 * from a server.
 */
#include "engine/core/Clock.h"
#include "game/serialization/DisplayObstructionsInfo.h"
#include "game/serialization/GameWallRecords.h"
#include "game/serialization/PerformanceRecords.h"
#include "game/serialization/StoreRecords.h"
#include "game/serialization/UserEntity.h"
#include "tests/support/RecordForms.h"

namespace Corvane::Enterprise::FrameworkRecordsTest {

using namespace Testing;

TEST("The framework's records come back byte for byte") {
  // The forms are kept in this document, and a record whose form changes needs its entry changed
  // as well.
  CheckRecordsComeBack("tests/game/serialization/framework-records.json");
}

TEST("An empty object reads as a new record, and null as none, whatever the type") {
  // Collects the types that can only be written, so that one more of them fails the comparison at
  // the end.
  std::vector<std::string> unreadable;
  for (const RecordType& type : RecordType::GetAll()) {
    CAPTURE(type.GetFullName());
    // Compares addresses: if two types shared a full name, the lookup could return only one of
    // them.
    CHECK(&RecordType::Find(type.GetFullName()) == &type);
    // Stands before the check for readability, as null has to pass for every type.
    CHECK(type.Rewrite("null") == "null");
    if (!type.CanRead()) {
      unreadable.push_back(type.GetFullName());
      CHECK_THROWS_WITH_AS(type.Rewrite("{}"), "generated serializer for IInterface does not support deserialize.",
                           InvalidOperationError);
      continue;
    }
    // Reading nothing has to equal a new record, and reading a new record must not change it.
    CHECK(type.Rewrite("{}") == type.WriteNew());
    CHECK(type.Rewrite(type.WriteNew()) == type.WriteNew());
  }
  CHECK(unreadable == std::vector<std::string>{"Enterprise::UserEntity"});
}

TEST("Keys that a stored or remote document lacks keep the defaults that the rules count on") {
  // Each row holds a type and the full text that an empty object turns into. The defaults that
  // aren't zero matter most, such as -1 for lssi or 9999 for pUCa: with plain zeros an old
  // document would read differently.
  const std::pair<const char*, const char*> cases[] = {
      {"BaseVideoPlacementConfig", R"({"dC":0,"c":0,"pUCa":9999,"pUCo":0})"},
      {"MasterPopUpBEConfig", R"({"sL":3,"sSWD":10,"mSWD":15,"tSGs":[]})"},
      {"PopUpBEConfig", R"({"id":null,"fSSD":-1,"fSSSC":-1,"sSSD":0,"sLSSD":0,"dC":0,"fSC":0,"aUC":0,"lSSSC":0,)"
                        R"("pSSD":0,"pLSSD":0,"sTSIds":[],"pSTSIds":[]})"},
      {"PopUpTransition", R"({"f":"","t":""})"},
      {"PopUpPrefs", R"({"tSC":0,"lSD":0,"sAUS":0,"lSAV":"","ttSC":0,"lSSI":-1,"lST":0})"},
      {"MasterPopupData",
       R"({"dls":0,"tlc":0,"dsc":0,"lsc":0,"sausc":0,"lsav":"","lstgi":"","lssi":-1,"adcls":0,"lsdsi":-1})"},
      {"CinemaLocalConfiguration",
       R"({"topVc":null,"leftVc":null,"rightVc":null,"topIdx":-1,"leftIdx":-1,"rightIdx":-1,)"
       R"("topPid":null,"leftPid":null,"rightPid":null,"vgu":null,"vRT":30,"lod":0})"},
      {"Coupon", R"({"responseCode":0,"pRs":null})"},
  };
  for (const auto& [type, json] : cases) CHECK(Rewritten(type, "{}") == json);
}

TEST("The framework's dates are numbers, in whatever order their keys come") {
  // The clock gets an offset of two hours, because the second date below is local time and is
  // printed with that offset.
  Clock::UseVirtual(DateTime(2026, 1, 1), 1.0 / 60, TimeSpan::FromHours(2));
  // The upper two bits hold the kind of date and the rest its ticks. The first number is 2^62 +
  // 639028656000000000, noon in UTC. The second is -2^63 + 639028584000000000, ten o'clock in UTC,
  // which is noon at +02:00.
  const auto read = FromJson<SubscriptionPreferences>(R"({"eD":5250714674427387904, "lAD":-8584343452854775808})");
  CHECK(read.ExpiryDate.ToString() == "2026-01-01T12:00:00Z");
  CHECK(read.LastAwardedDate.ToString() == "2026-01-01T12:00:00+02:00");

  // A date as text is refused. So is the number 2^62 - 1, which has no kind bits and more ticks
  // than a date can hold.
  CHECK_THROWS_AS(FromJson<SubscriptionPreferences>(R"({"eD":"2026-01-01T12:00:00Z"})"), JsonError);
  CHECK_THROWS_AS(FromJson<SubscriptionPreferences>(R"({"eD":4611686018427387903})"), JsonError);
}

TEST("Receipts, build types and the properties of mini-games are written, but not read back") {
  const Purchase purchase{"farm", "t1", 4.99, "EUR", "receipt", "payload"};
  CHECK(ToJson(purchase) ==
        R"({"ReceiptData":"receipt","Payload":"payload","id":"farm","tId":"t1","p":4.99,"cId":"EUR"})");
  const auto readPurchase = FromJson<Purchase>(ToJson(purchase));
  // The purchase compares equal although its receipt and payload are gone, so equality doesn't
  // cover these two.
  CHECK((readPurchase == purchase && !readPurchase.ReceiptData && !readPurchase.Payload));

  StatePerformanceData state;
  state.BTValue = PerformanceData::BTEnum::Development;
  CHECK(ToJson(state).starts_with(R"({"bT":"Development","a":0,)"));
  // The name is written but not taken back: Development returns as Release.
  CHECK(FromJson<StatePerformanceData>(ToJson(state)).BTValue == PerformanceData::BTEnum::Release);

  const std::string locked = ToJson(MiniGameProperties(false, 2, 0, false));
  CHECK(locked ==
        R"({"ShowNotification":false,"UnlockLevel":2,"UnlockCurrency":0,"UnlockVideoAd":false,"IsLocked":true})");
  // The text says that it is locked, but the key is passed over in reading, and the level of 2
  // doesn't lock it again either.
  CHECK(!FromJson<MiniGameProperties>(locked).IsLocked());
  // A number in quotes isn't accepted, and a negative currency is refused by the constructor.
  CHECK_THROWS_AS(FromJson<MiniGameProperties>(R"({"UnlockLevel":"2"})"), JsonError);
  CHECK_THROWS_AS(MiniGameProperties(false, 0, -1, false), OutOfRangeError);
}

TEST("A promoted application without an icon takes the content server's, and reports its number as text") {
  const auto offer = FromJson<GameWallCrossPromoOffer>(R"({"id":42,"aId":"kites","s":"signed"})");
  // The address ends in the application's aId, here kites, followed by a fixed ending.
  CHECK(offer.GetIconUrl()->ends_with("/gw/kites_icon.png"));
  CHECK(ToJson(GameWallImpressionData::Of(offer, 1, 2)) == R"({"id":"42","lx":1,"ly":2,"s":"signed"})");
}

TEST("A change of balance and the display's obstructions have their texts for the log") {
  // The account takes balance, credit, debit and id in this order, while the text puts the debit
  // before the credit.
  CHECK(CurrencyBalanceChanged<int>{MakeShared<CurrencyAccount>(5, 7, 2, "gems"), 4}.ToString() ==
        "[CurrencyBalanceChangeEvent: Account=[CurrencyAccount: Id=gems, Balance=5, CumulativeDebit=2, "
        "CumulativeCredit=7], OldBalance=4]");
  // The x, the width and the transparency are lacking in the input and appear as 0, 0 and False.
  CHECK(FromJson<DisplayObstructionsInfo>(R"({"orientation":"left","obstructions":[{"y":2,"height":4}]})").ToString() ==
        "Orientation: left, Obstructions: Rect: X:0 Y:2 Width:0 Height:4, IsTransparent: False");
}

TEST("A pack of the server tells the log what it grants") {
  CHECK(BackendIapPack{"farm"}.ToString() == "[GridIapPack: Id=farm, ItemMap=null");
  // A null among the rewards leaves its place empty, so the list begins with a comma; a pack
  // without a list says null.
  CHECK(FromJson<BackendIapPack>(R"({"iId":"farm","pRs":[null,{"t":"IAP","v":"cow","a":2}]})").ToString() ==
        "[GridIapPack: Id=farm, ItemMap=,[RewardPack: Type=IAP, Value=cow, Amount=2, IsConsumable=False]");
}

}  // namespace Corvane::Enterprise::FrameworkRecordsTest
