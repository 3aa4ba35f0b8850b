/*
 * Plays the game by script for a long time and checks what is left of it. Two tests go from place
 * to place, one comparing the counts of living objects between visits, the other listening to the
 * sound. The other two save a played world, change one value in its JSON tree, and check that the
 * rest can still be read or that the places still open. GetRounds sets how long they go on; in the
 * last two it also seeds the choice of value, so the same number makes the same draws.
 */
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <memory>
#include <random>

#include "engine/audio/AudioListener.h"
#include "engine/core/Format.h"
#include "engine/json/Json.h"
#include "engine/json/JsonValue.h"
#include "engine/math/Random.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/managers/saving/StoredWorld.h"
#include "game/media/audio/AudioEventManager.h"
#include "game/media/audio/AudioManager.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/preferences/Preferences.h"
#include "game/util/BuildConfig.h"
#include "tests/endurance/Veteran.h"

namespace EnduranceTest {

using namespace Testing;

// Objects are counted by the name of their runtime type. Bundles and handles get keys of their own
// in the same map, so that one loop can compare the lot.
std::map<std::string, int> TakeStock() {
  std::map<std::string, int> stock;
  Object::ForEachAlive([&](const Object& object) { ++stock[typeid(object).name()]; });
  stock["bundles"] = ManagerSystem::GetAssetManager()->GetLoadedBundles().Count();
  stock["sound handles"] = AudioManager::GetNumberOfAcquiredInstances();
  return stock;
}

TEST("many visits to a place leave as many objects, bundles and sound handles as the first") {
  Veteran town;
  // Ends on the WorldMap, so that stock is taken in the same spot whatever the place was.
  const auto visit = [](const std::string& place) {
    Random::Seed(1);  // or another monster would wait at the heroes'
    Play("visit " + place + "\nwait 0.2\nvisit WorldMap\nwait 1");
  };
  for (const std::string& place : town.Places) {
    visit(place);
    // The first visit is the measure and isn't judged itself, since it may load things that stay.
    // The rounds therefore count from 1.
    std::map<std::string, int> before = TakeStock();
    for (int round = 1; round < GetRounds(3); ++round) visit(place);
    // Fewer is fine. A kind that was missing before counts as 0 there, so one that turns up only
    // later fails the check.
    for (const auto& [kind, count] : TakeStock()) CHECK_MESSAGE(count <= before[kind], place, ": ", kind);
  }
}

/// The loudest sample that the screen's own listener hears meanwhile. Other ears would stand elsewhere in the place.
float ListenTo(const std::string& lines) {
  // Shared with the tap, so that it lives for as long as the listener holds the tap.
  const auto peak = std::make_shared<float>(0);
  const Ref<AudioListener> listener = AudioListener::GetHeard();
  listener->SetTap([peak](std::span<const float> samples, int) {
    for (const float sample : samples) *peak = std::max(*peak, std::abs(sample));
  });
  Play(lines);
  // The lines played may have taken the listener away, so it is asked for again.
  if (listener) listener->SetTap(nullptr);
  return *peak;
}

int CountPiecesOfMusic() {
  int pieces = 0;
  for (const Ref<AudioEvent>& sound : AudioManager::GetAudioEventManager()->GetActiveAudioEvents()) {
    // Music is told from other sounds by the start of its data's name; a sound without data isn't
    // counted.
    if (sound->GetEventData() && sound->GetEventData()->GetName().starts_with("sounds/music/")) ++pieces;
  }
  return pieces;
}

TEST("every place has one piece of music, and busy play in it stays below full scale") {
  // The mixdown bends loud sums softly: this is what it makes of full scale.
  constexpr float BentFullScale = 0.9f;
  Veteran town;
  town.Places.push_back("WorldMap");
  for (const std::string& place : town.Places) {
    INFO(place);
    Play("visit " + place + "\nwait 1.5");  // the last piece fades out
    CHECK(CountPiecesOfMusic() == 1);
    // Silence would pass the check for loudness below, so something must be heard first.
    CHECK(ListenTo("wait 0.5") > 0.05f);
    CHECK(ListenTo(Format("random {0} 5", GetRounds(2))) < BentFullScale);
  }
}

// Where points into a parsed tree, which must outlive this and keep its parts in place.
struct Value {
  JsonValue* Where;
  std::string Path;
};

/// By their keys, so that a rare kind of value is chosen as often as the places of props are.
void CollectValues(JsonValue& json, const std::string& key, const std::string& path,
                   std::map<std::string, std::vector<Value>>& values) {
  // ONLY in the environment narrows the choice to paths that contain its text. The walk still goes
  // on below a path that doesn't match, as a longer one may. The root, whose path is empty, is
  // left out, so the world is never replaced as a whole.
  const char* only = std::getenv("ONLY");
  if (!path.empty() && (!only || path.find(only) != path.npos)) values[key].push_back({&json, path});
  if (json.IsObject()) {
    for (auto& [name, member] : json.Entries()) CollectValues(member, name, path + "/" + name, values);
  } else if (json.IsArray()) {
    // Items share a key whatever their index, while the path tells them apart: the third item of
    // "/a/b" is listed under "b[]" with the path "/a/b/2".
    for (JsonValue& item : json.Items())
      CollectValues(item, key + "[]", path + Format("/{0}", &item - json.Items().data()), values);
  }
}

// The kind is sure to change: text becomes a number, and anything else becomes text.
JsonValue OfAnotherKind(const JsonValue& value) { return value.IsString() ? JsonValue(7) : JsonValue("seven"); }

// Text, numbers and bools replace the list of candidates, while arrays and objects add to it; one
// of another kind always joins them. A bool thus has two candidates, its opposite and "seven", and
// a number has seven.
JsonValue Damage(const JsonValue& value, std::mt19937& chance) {
  std::vector<JsonValue> others = {JsonValue()};
  if (value.IsString()) others = {JsonValue(), "", "Unknown", "Ball", "Fridge", "HouseBackground", "Amos"};
  if (value.IsNumber()) others = {JsonValue(), -1, 0, 99, 2'000'000'000, 1e30};
  if (value.IsBool()) others = {!value.AsBool()};
  if (value.IsArray()) others.push_back(JsonValue::MakeArray());
  if (value.IsObject()) others.push_back(JsonValue::MakeObject());
  others.push_back(OfAnotherKind(value));
  return others[chance() % others.size()];
}

/// Each prop and each character has one position.
int CountThings(const std::string& json) {
  int count = 0;
  // A search of the text, so it relies on JSON written without a space before the colon.
  for (size_t at = json.find("\"lP\":"); at != json.npos; at = json.find("\"lP\":", at + 1)) ++count;
  return count;
}

TEST("with one value of another kind, a well-played world loses no more than that value") {
  Veteran town;
  for (const std::string& place : town.Places) Play("visit " + place + "\nrandom 3 6\npause 0:00:01");
  Play("visit WorldMap");
  const std::string whole = *town->GetPersistentDataManager()->Save();
  JsonValue world = JsonValue::Parse(whole);
  std::map<std::string, std::vector<Value>> valuesByKey;
  // The collected values point into world, so it has to stay in place and be whole again after
  // each round.
  CollectValues(world, "", "", valuesByKey);
  REQUIRE(!valuesByKey.empty());

  std::mt19937 chance(GetRounds(1));
  for (const auto& [key, alike] : valuesByKey) {
    for (int round = 0; round < GetRounds(1); ++round) {
      const auto& [value, path] = alike[chance() % alike.size()];
      // Counted before the exchange, because these things may be lost with the value. If the world
      // has 40 and the value holds 3, at least 37 must be read back.
      const int thingsInIt = CountThings(value->ToText());
      JsonValue before = std::exchange(*value, OfAnotherKind(*value));
      // Takes the changed world as text, so putting the value back doesn't alter what is read
      // below.
      const StoredWorld stored{Text(world.ToText()), BuildConfig::Version};
      *value = std::move(before);  // the other places lead into its parts

      List<std::string> faults;
      const Shared<DiskSavedUserData> read = stored.Read(faults);
      INFO(path);
      REQUIRE(read);
      CHECK(CountThings(ToJson(read)) >= CountThings(whole) - thingsInIt);
    }
  }
}

TEST("with one value of a well-played world changed, the game starts and every place opens") {
  Veteran town;
  for (const std::string& place : town.Places) Play("visit " + place + "\nrandom 3 6\npause 0:00:01");
  Play("visit WorldMap");
  const std::string whole = *town->GetPersistentDataManager()->Save();

  std::mt19937 chance(GetRounds(2));
  for (int round = 0; round < GetRounds(2); ++round) {
    // Parsed afresh in each round, so that changes don't add up and none has to be undone.
    JsonValue world = JsonValue::Parse(whole);
    std::map<std::string, std::vector<Value>> values;
    CollectValues(world, "", "", values);
    REQUIRE(!values.empty());
    const std::vector<Value>& alike = std::next(values.begin(), chance() % values.size())->second;
    const auto& [value, path] = alike[chance() % alike.size()];
    *value = Damage(*value, chance);
    INFO(path, " = ", value->ToText());

    // Stored under the game's own key and saved before the restart, so that the game comes up with
    // the changed world.
    town->GetPreferences()->Set(PersistentDataManager::LocalUserDataKey, Text(world.ToText()));
    town->GetPreferences()->Save();
    Step();
    town.KillAndRestart();
    town.ShowFirstScreen();
    for (const std::string& place : town.Places) {
      // A map's own record concerns that place alone.
      if (path.starts_with("/sGPM/") && !path.starts_with("/sGPM/" + place)) continue;
      // The script may log errors about the changed value, but an exception still fails the check.
      CHECK_NOTHROW(Play("allow error Error\nvisit " + place + "\nwait 0.1"));
      CHECK_MESSAGE((town.GetLocation() && town.GetSession()->GetMap()), place);
    }
    TakeErrors();  // a prop that can't be read is left out, and says so
  }
}

}  // namespace EnduranceTest
