/*
 * Checks that a player's saved data survives being written and read, including when single values
 * in it are damaged. The full example comes from a file, and one test walks through it and spoils
 * each value in turn, comparing a tolerant reading with a strict one. The other tests pin down
 * what a new player's record looks like, how null differs from an absent key, how deep props may
 * nest, and which stored values are ignored. Comparisons go through the written JSON, so the order
 * of members counts as well.
 */
#include <functional>

#include "engine/core/Clock.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "tests/support/RecordForms.h"

namespace Corvane::World::SavedWorldTest {

using namespace Testing;

Shared<SavedPropHolder> HolderOf(Shared<SavedProp> prop) { return MakeShared<SavedPropHolder>(std::move(prop)); }

TEST("A saved world with every member set comes back byte for byte") {
  // The world holds a local time, whose text would otherwise depend on the machine's time zone.
  Clock::UseVirtual(DateTime(2026, 3, 1), 1.0 / 60, TimeSpan::FromHours(2));
  const std::string indented = ReadFile("tests/game/data/saved-world.json");
  // The file is indented for reading, and writing it out again gives the compact form that ToJson
  // produces.
  const std::string saved = JsonValue::Parse(indented).ToText();

  const auto world = FromJson<DiskSavedUserData>(saved);
  CHECK(FirstDifference(ToJson(world), saved) == "");
  CHECK(FirstDifference(ToJson(FromJson<DiskSavedUserData>(indented, JsonSyntax::Authored)), saved) == "");

  CHECK(world.DailyGiftsData->LastDailyGiftClaimTime.GetKind() == DateTimeKind::Local);
  // The key is too large for a double to hold exactly: at this size doubles are 128 apart, so the
  // final 1 survives only if keys are read as integers.
  CHECK(world.ProgressionData->MoneySpentByTimeOfPurchase[639079542000000001] == 4.99f);
  CHECK(world.SceneLockConfigs.Values().First() == LockConfig::Partial);
  CHECK(world.SavedGamePerMap.Values().First()->Map->GetSavedProp()->Whiteboard->TextureBytes[1] == 'P');
}

/// For every value below that one, `visit` gets the whole document twice: with another kind of value there, and without
/// it. `embed` makes the whole out of a changed part.
void ForEachDamage(const JsonValue& value, const std::function<JsonValue(JsonValue)>& embed,
                   const std::function<void(const JsonValue& damaged, const JsonValue& without)>& visit) {
  // Plain values count as having no members, which is what ends the recursion.
  const size_t count = value.IsArray() ? value.Items().size() : value.IsObject() ? value.Entries().size() : 0;
  for (size_t i = 0; i < count; ++i) {
    // It works by position and not by pointer, so it finds the same member in any copy of the
    // value.
    const auto memberOf = [i](JsonValue& parent) -> JsonValue& {
      return parent.IsArray() ? parent.Items()[i] : parent.Entries()[i].Value;
    };
    // Puts a changed member into a copy of this value and passes that outwards through `embed`.
    // Handed down as the next level's `embed`, it lets a change at any depth come out as a whole
    // document.
    const auto with = [&](JsonValue member) {
      JsonValue changed = value;
      memberOf(changed) = std::move(member);
      return embed(std::move(changed));
    };
    JsonValue whole = value, without = value;
    const JsonValue member = memberOf(whole);
    // The two erase calls return different iterator types, so both are cast to void to fit into
    // one conditional expression.
    value.IsArray() ? void(without.Items().erase(without.Items().begin() + i))
                    : void(without.Entries().erase(without.Entries().begin() + i));
    // Text becomes a number and anything else becomes text, so the replacement is of another kind
    // in every case.
    visit(with(member.IsString() ? JsonValue(7) : JsonValue("seven")), embed(without));
    ForEachDamage(member, with, visit);
  }
}

TEST("One value of another kind costs a saved world that value, and no more") {
  const JsonValue world = JsonValue::Parse(ReadFile("tests/game/data/saved-world.json"));
  int faulty = 0;
  // At the top a changed value already is the whole document, so there is nothing to wrap it in.
  ForEachDamage(world, std::identity(), [&](const JsonValue& damaged, const JsonValue& without) {
    CAPTURE(FirstDifference(damaged.ToText(), world.ToText()));
    std::vector<JsonError> faults;
    const std::string read = ToJson(FromDamagedJson<DiskSavedUserData>(damaged.ToText(), faults));
    faulty += !faults.empty();
    // Where the reader took the new value without complaint, a strict reading of the same text
    // must give the same result. Where it reported an error, the outcome must equal that of a
    // document in which the value was never written.
    const std::string left = ToJson(FromJson<DiskSavedUserData>((faults.empty() ? damaged : without).ToText()));
    CHECK(FirstDifference(read, left) == "");
  });
  // Guards against a walk that visits little or a reader that reports nothing, with which the
  // comparisons above would prove nothing.
  CHECK(faulty > 250);
}

TEST("A new player has sound, no maps and everything else empty") {
  // The members stand in the order they are written. Some begin as null and others as empty
  // containers, and a few indexes begin at -1, so a change of any such default shows up here.
  const char* const expected =
      R"({"iME":true,"iSE":true,"sGPM":null,"sCRD":{},"pRS":[],"nBIDS":{},"nEIDS":{},"pEM":{},"cNCIS":{},)"
      R"("wMCPX":null,"aATRI":{},"rSC":0,)"
      R"("ftueD":{"wMTC":false,"csCtT":false,"ctTC":false,"cTC":false,"bTC":false,"tTC":false,"eNBWMT":false},)"
      R"("sABTD":{"IapExposureAbTestIsPartiallyLockedSceneEnabled":false,)"
      R"("IapExposureAbTestAreBundlesInLockedScenesEnabled":false,)"
      R"("IapExposureAbTestAreIapsInCharacterCreatorUiEnabled":false,"IsPartOfAnyGroup":false,"iapExp":null},)"
      R"("uoflslcfg":false,"slcfg":{},"dGD":{"lGCT":"0001-01-01T00:00:00","cG":[]},"wGD":{"wGC":false},)"
      R"("lTGD":{"cLTG":{}},"hRF":false,"iRD":{"sNIB":true,"cIRI":-1,"iLCR":-1,"rIBCG":{},"rIBC":{},"irTT":0},)"
      R"("cPD":{"cPABT":null,"ShowCoverPage":false},"aIDS":{},)"
      R"("sATD":{"ShowSubscription":false,"ShowIaps":false,"sATT":null},"ePRC":false,"cDGWQ":[],"nDGWA":false,)"
      R"("dsUSMP":false,"dSBAO":false,"aSPRP":false,"gRD":{"lGRC":[],"uGRIM":{},"uGRIAPS":{},"nUMTA":{}},)"
      R"("pATD":{"NoProgression":false,"IsSlowProgression":false,"IsFastProgression":false,"pATT":null},)"
      R"("pD":{"cSI":0,"nUMTA":{},"nPM":{},"cSSV":0,"cSSP":0,"cSSD":null,"lUMSP":-1,"tOP":{},"iCA":0},)"
      R"("iPTD":{"IsPartOfIapPricesAbTest":false,"iPATT":null},)"
      R"("bISATD":{"IsBGroup":false,"IsCGroup":false,"IsAbTestActive":false,"bISATT":null},)"
      R"("rUPUD":{"pUSC":0,"lTs":"0001-01-01T00:00:00","sSF":false,"sSP":false,"sPAP":false,"sAF":false,)"
      R"("sAP":false,"sATD":false,"sAFD":false},"rvCS":0,"gUB":{},"nBS":"","aSRI":{},"aRSD":{},"hARS":[],)"
      R"("pNR":[],"wC":{"sOP":0,"r":{}}})";
  CHECK(FirstDifference(ToJson(DiskSavedUserData()), expected) == "");
}

TEST("In a saved prop null is absent, and a missing key is as new") {
  // An explicit null replaces the starting value, whereas in the next document the key is absent
  // and the list is empty, as in a new prop.
  CHECK(FromJson<SavedProp>(R"({"t":null})").StateMachines.IsNull());

  const auto prop = FromJson<SavedProp>(R"({"pC":{"paint":{}}})");
  CHECK(prop.StateMachines.IsEmpty());
  CHECK((prop.EmojiId == -1 && prop.DefaultActionId == -1));
  CHECK((prop.InterSceneTransporters.IsNull() && prop.TileLocations.IsNull()));
  // The colour object is there but empty, so it is created and its primary colour keeps the
  // default.
  CHECK(prop.PropColors["paint"]->PrimaryColor == Color::Clear);
}

TEST("A placed character is written by its id alone") {
  // The prop of the character is set in memory and GetSavedProp returns it, but the written form
  // has only the id and a null in "sP".
  const SavedPropHolder holder{.CharacterId = "mia", .CharacterSavedProp = MakeShared<SavedProp>()};
  CHECK(ToJson(holder) == R"({"sP":null,"cID":"mia"})");
  CHECK(holder.GetSavedProp() == holder.CharacterSavedProp);
}

TEST("A tower of 300 props is saved and loaded") {
  Shared<SavedProp> bottom = MakeShared<SavedProp>();
  for (int i = 1; i < 300; ++i) {
    const Shared<SavedProp> below = MakeShared<SavedProp>();
    // Each new prop carries the tower built so far, so the last one made is the outermost and the
    // other 299 are nested in it. Each step adds several levels of JSON, which both the writer and
    // the reader have to get through.
    below->PropParents.Add(MakeShared<SavedPropParent>("top", List<Shared<SavedPropHolder>>{HolderOf(bottom)}));
    bottom = below;
  }

  DiskSavedUserData world;
  world.SavedGamePerMap = {{"home", MakeShared<SavedGame>(HolderOf(bottom))}};
  const std::string saved = ToJson(world);
  CHECK(ToJson(FromJson<DiskSavedUserData>(saved)) == saved);
}

TEST("What an A/B group means follows from its letter, never from stored flags") {
  // For SharedAbTestData the digits are partly locked scenes, bundles in locked scenes, items in
  // the character creator, and membership of any group. "0111" for B therefore means all but the
  // first.
  const struct {
    const char* Type;
    const char* Key;
    const char* FlagsOfGroups[4];  // A to D, a digit for each flag in the written order
  } tests[] = {
      {"SharedAbTestData", "iapExp", {"0001", "0111", "1001", "1111"}},
      {"BundlesInScenesAbTestData", "bISATT", {"000", "101", "011", "000"}},
      {"SubscriptionAbTestData", "sATT", {"01", "11", "10", "00"}},
      {"ProgressionAbTestData", "pATT", {"100", "010", "001", "000"}},
      {"IapPricesTestData", "iPATT", {"1", "1", "1", "1"}},
      {"CoverPageData", "cPABT", {"0", "1", "0", "0"}},
  };
  for (const auto& [type, key, flagsOfGroups] : tests) {
    for (int group = 0; group < 4; ++group) {
      JsonValue stored = JsonValue::MakeObject();
      // Only the letter is stored, so each flag that comes out must have been worked out from it.
      stored.Set(key, std::string(1, 'A' + group));
      const JsonValue written = JsonValue::Parse(Rewritten(type, stored.ToText()));

      std::string flags;
      for (const JsonValue::Entry& entry : written.Entries()) {
        // The letter itself is text and is skipped, which leaves the flags alone in their written
        // order.
        if (entry.Value.IsBool()) flags += entry.Value.AsBool() ? '1' : '0';
      }
      CAPTURE(stored.ToText());
      CHECK(flags == flagsOfGroups[group]);
    }
  }

  // Only a single capital letter names a group, so empty text, a small letter and two letters all
  // leave the subscription hidden.
  for (const char* noGroup : {"", "b", "BC"}) CHECK(!SubscriptionAbTestData{noGroup}.GetShowSubscription());
  CHECK(!IapPricesTestData{""}.IsPartOfIapPricesAbTest());
  CHECK(!FromJson<SubscriptionAbTestData>(R"({"sATT":"A","ShowSubscription":true})").GetShowSubscription());
  // A stored flag has no say in the result, but it still has to be of the right kind, or reading
  // fails.
  CHECK_THROWS_AS(FromJson<SubscriptionAbTestData>(R"({"ShowIaps":1})"), JsonError);
}

TEST("Resetting the rotation forgets only the indexes of its groups") {
  auto rotation = FromJson<IapRotationData>(R"({"sNIB":false,"cIRI":2,"iLCR":3,"rIBCG":{"a":1},"rIBC":null,"irTT":5})");
  rotation.ResetIapRotationData();
  // The last index goes from 3 back to -1, and both maps end up empty, even the one that was null.
  // The current index 2 and the other values stay.
  CHECK(ToJson(rotation) == R"({"sNIB":false,"cIRI":2,"iLCR":-1,"rIBCG":{},"rIBC":{},"irTT":5})");
}

}  // namespace Corvane::World::SavedWorldTest
