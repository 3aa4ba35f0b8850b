/*
 * Drives a StateMachineManager through a three-layer machine whose content is baked in memory, and
 * compares the outcome with plain text. The components that stand for states append their hook
 * calls to one global string, and HearEvents adds the manager's own events to the same string, so
 * their relative order can be checked. Go clears that string, queues changes, runs one Step and
 * returns what was noted; Step alone doesn't clear it, so text gathers over several frames. The
 * last test leaves this machine aside and holds the shipped content against the game's constants.
 */
#include <set>

#include "engine/assets/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Format.h"
#include "engine/scene/Scene.h"
#include "game/platform/assets/AssetManager.h"
#include "game/platform/preferences/Preferences.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"
#include "tests/support/BakedContent.h"
#include "tests/support/Test.h"

namespace StateMachineTest {

using namespace Corvane;
using namespace Corvane::SceneStateMachine;
using namespace Testing;
using Flags = SceneStateLoadFlags;

std::string heard;

// Puts a comma before an entry only when something precedes it, so "a" and then "b" give "a, b",
// ready for comparison.
void Note(const std::string& what) { heard += (heard.empty() ? "" : ", ") + what; }

struct Parcel : StateData {};

/// Notes its hooks, and throws in the one that content names.
class Diarist : public SceneStateMachine::StateComponent {
 protected:
  void OnAwakeCallback() override { Hook("made"); }
  void OnDestroyCallback() override { Hook("gone"); }
  // The two wordings show whether the data given to QueueStateChange reached the state.
  void OnEnter(Shared<StateData> data) override { Hook(data ? "enters with data" : "enters"); }
  void OnExit() override { Hook("exits"); }
  void OnFocusChanged(bool focused) override { Hook(focused ? "focus" : "blur"); }
  void OnPause() override { Hook("pauses"); }

 private:
  // The hook is noted before the throw, so one that fails is still heard.
  void Hook(const std::string& hook) {
    Note(GetName() + " " + hook);
    if (hook == _failsWhen) throw InvalidOperationError("It fails.");
  }

  // Compared with the whole word that Hook gets: swamp's "enters" would not match an "enters with
  // data".
  std::string _failsWhen;

  FIELDS(StateComponent, _failsWhen)
};

// Sits beside Diarist in each ground screen, but no state names it as its controller, and the
// manager is expected to leave it disabled.
class Bystander : public SceneStateMachine::StateComponent {
  FIELDS(StateComponent)
};

// The layer's index stands above the state's id: 0x01000001 is id 1 in layer 1. An id of 0 means
// the layer's empty state, so requesting NoSign closes the sign, and a plain 0 closes the ground.
// Nowhere has no state in the content.
constexpr uint32_t Meadow = 1, Forest = 2, Swamp = 3, Trap = 4, Nowhere = 9;
constexpr uint32_t NoSign = 0x01000000, Sign = 0x01000001, NoAlarm = 0x02000000, Alarm = 0x02000001;

/// Three layers, and a folder, so a bundle, for each state.
struct Machine {
  // The default of -1 matches no layer, so none is modal; 2 is the index of the alarm's layer.
  explicit Machine(int modalLayer = -1) : Content(MakeFiles(modalLayer)) {
    heard.clear();
    Loading = MakeShared<Enterprise::AssetManager>(
        Enterprise::AssetManager::Parameters{._preferences = MakeShared<Enterprise::Preferences>("states")});
    Manager->Initialize(Assets::Load<StateMachine>("states/machine"), Loading, true);
  }

  // Layers refer to context files by path, contexts hold their states inline, and each state names
  // a screen template in its own folder.
  static BakedContent::Files MakeFiles(int modalLayer) {
    BakedContent::Files files;
    // Writes the screen file on the side and returns the state's entry, so the caller has only to
    // join the entries with commas.
    const auto state = [&](std::string name, int id, std::string failsWhen = "") {
      files[name + "/screen.json"] = Format(
          R"({{ "name": "{0}", "components": [{{ "is": "Bystander" }}, {{ "is": "Diarist", "failsWhen": "{1}" }}] }})",
          name, failsWhen);
      return Format(R"({{ "name": "{0}", "id": {1}, "sceneStateControllerTypeName": "Diarist",
                          "templatesToLoad": ["{0}/screen"] }})",
                    name, id);
    };
    const auto context = [&](std::string name, std::string states) {
      // This text is joined instead of formatted, so its braces are single where those in the
      // Format calls are doubled.
      files["states/" + name + "Context.json"] = R"({ "is": "Context", "states": [)" + states + "] }";
      return Format(R"({{ "name": "{0}", "contexts": ["states/{0}Context"] }})", name);
    };
    // The ids must equal the constants above. Swamp throws when it is entered, trap when it is
    // exited.
    const std::string ground = state("meadow", 1) + "," + state("forest", 2) + "," + state("swamp", 3, "enters") + "," +
                               state("trap", 4, "exits");
    std::string layers = context("Ground", ground) + ",";
    // The first of a class that registered is entered, so a layer above needs a class of its own.
    for (const std::string name : {"sign", "alarm"}) {
      files[name + "/screen.json"] = Format(R"({{ "name": "{0}", "components": [{{ "is": "{0}Diarist" }}] }})", name);
      layers += context(name, Format(R"({{ "name": "{0}", "id": 1, "sceneStateControllerTypeName": "{0}Diarist",
                                          "templatesToLoad": ["{0}/screen"] }})",
                                     name)) +
                ",";
    }
    files["states/machine.json"] =
        Format(R"({{ "is": "StateMachine", "modalOverlayLayerIndex": {0}, "layers": [{1}] }})", modalLayer, layers);
    return files;
  }

  /// What is heard in the frame after the requests.
  std::string Go(std::initializer_list<uint32_t> states, Flags flags = Flags::Default) {
    heard.clear();
    // The requests are queued before the one Step, so a list shows how they compete within a
    // frame, and an empty list just lets a frame pass.
    for (const uint32_t state : states) Manager->QueueStateChange(state, nullptr, flags);
    Step();
    return heard;
  }

  void HearEvents() {
    // The five layer events hand over the same arguments, so the label alone tells them apart.
    const auto hear = [](StateMachineManager::LayerEvent& event, std::string name) {
      event.Add([name](auto, Shared<State> state) { Note(name + " " + state->GetName()); }).Keep();
    };
    hear(Manager->OnStateStartsLoading, "loading");
    hear(Manager->OnBeforeStateExit, "before exit");
    hear(Manager->OnAfterStateExit, "after exit");
    hear(Manager->OnBeforeStateEnter, "before enter");
    hear(Manager->OnAfterStateEnter, "after enter");
    Manager->OnQueuedState.Add([](uint32_t) { Note("queued"); }).Keep();
    Manager->OnPreSceneDestroy.Add([] { Note("pre-destroy"); }).Keep();
    Manager->OnAfterStateLoadingComplete.Add([](auto, auto state, double) { Note("loaded " + state->GetName()); })
        .Keep();
    // Concerns the foremost state over the layers: while sign is shown, a change on the ground
    // beneath it raises nothing here.
    Manager->OnWaterfallStateChange
        .Add([](auto, auto, auto from, auto to, auto data) {
          Note("front " + from->GetName() + " > " + to->GetName() + (data ? " with data" : ""));
        })
        .Keep();
  }

  // A space follows each name, so a single open bundle reads "forest ".
  std::string GetOpenBundles() const {
    std::string names;
    for (const std::string& name : Loading->GetLoadedBundles()) names += name + " ";
    return names;
  }

  // Declared first, so it is built before the manager component and destroyed after the other two
  // members.
  BakedContent Content;
  Shared<Enterprise::AssetManager> Loading;
  Ref<StateMachineManager> Manager = SceneObject::Create("Machine")->AddComponent<StateMachineManager>();
};

class SignDiarist : public Diarist {
  FIELDS(Diarist)
};

class AlarmDiarist : public Diarist {
  FIELDS(Diarist)
};

TEST("a change of state raises its events in order, and closing a dialog the shorter row") {
  Machine machine;
  // Meadow is entered before anyone listens, so the row below begins with the request for forest.
  machine.Go({Meadow});
  machine.HearEvents();

  heard.clear();
  const auto parcel = MakeShared<Parcel>();
  // Queued directly, because Go passes null as the data.
  machine.Manager->QueueStateChange(Forest, parcel);
  Step();
  // The old state is gone before the new one is loaded, the front changes before the new component
  // is made, and focus comes last.
  CHECK(heard ==
        "queued, loading forest, before exit meadow, meadow exits, after exit meadow, pre-destroy, meadow gone, "
        "loaded forest, front meadow > forest with data, forest made, before enter forest, forest enters with data, "
        "after enter forest, forest focus");
  CHECK(machine.Manager->GetLayerState(0)->GetStateData() == parcel);
  CHECK(machine.Manager->IsStatePreviousActiveState(Meadow));
  CHECK(!Scene::FindComponent<Bystander>()->IsEnabled());
  CHECK(machine.GetOpenBundles() == "forest ");

  // A dialog takes the focus from the ground's state without making it exit.
  CHECK(machine.Go({Sign}).ends_with("after enter sign, forest blur, sign focus"));
  CHECK(machine.Go({Meadow}).find("front") == std::string::npos);
  heard.clear();
  // The pause reaches the state beneath the dialog too, from the ground up.
  machine.Manager->OnPause();
  CHECK(heard == "meadow pauses, sign pauses");

  // The default state has no component to make or enter, so the row has none of those entries and
  // ends with the focus back on meadow.
  CHECK(machine.Go({NoSign}) ==
        "queued, loading default, before exit sign, sign exits, after exit sign, sign gone, "
        "loaded default, front sign > meadow, meadow focus");
}

TEST("a queued change gives way only to one that overrides, and never when it is atomic") {
  const Flags overriding = Flags::Default | Flags::OverrideQueuedStateChange;
  // First asks for meadow and Second for forest before the same Step; Entered is the one that
  // wins.
  const struct {
    Flags First, Second;
    uint32_t Entered;
  } cases[] = {{Flags::Default, Flags::Default, Meadow},
               {Flags::Default, overriding, Forest},
               {Flags::Default | Flags::Atomic, overriding, Meadow}};

  // One machine serves the rows in turn, so the third starts in forest and has to change to meadow
  // for its atomic request to count.
  Machine machine;
  for (const auto& row : cases) {
    machine.Manager->QueueStateChange(Meadow, nullptr, row.First);
    machine.Go({Forest}, row.Second);
    CHECK(machine.Manager->IsStateActive(row.Entered));
  }

  // An unknown id is an error that leaves the request in the queue: a plain request for forest is
  // then dropped, and one that overrides gets the machine moving again.
  machine.Go({Nowhere});
  ExpectError("has no state 9");
  CHECK(machine.Go({Forest}) == "");
  CHECK(machine.Manager->IsAnyStateQueued());
  CHECK(machine.Go({Forest}, overriding).ends_with("forest enters, forest focus"));
}

TEST("a dialog that is asked for as another one closes comes next, and the second of two is dropped") {
  Machine machine;
  machine.Go({Meadow});
  // The 0 closes the ground, forest waits behind that close, and meadow finds the waiting place
  // taken.
  CHECK(machine.Go({0, Forest, Meadow}) == "meadow exits, meadow gone, forest made, forest enters, forest focus");
  // A further frame shows that meadow was dropped and isn't merely late.
  CHECK(machine.Go({}) == "");
}

TEST("a change that is overtaken in its frame is never entered and leaves nothing behind") {
  for (const uint32_t overtaking : {Meadow, 0u}) {
    Machine machine;
    machine.Go({Meadow});
    // This event comes when forest is loaded but not yet made, the last moment to overtake it
    // before its hooks begin.
    const Connection detour = machine.Manager->OnWaterfallStateChange.Add([&](auto, auto, auto, auto next, auto) {
      // Without this condition, the overtaking change would queue itself again from its own event.
      if (next->GetName() == "forest") machine.Manager->QueueStateChange(overtaking);
    });
    CHECK(machine.Go({Forest}).find("forest") == std::string::npos);
    CHECK(machine.Go({}) == "");
    CHECK(Scene::FindComponents<Diarist>().Count() == (overtaking ? 1 : 0));
    CHECK(machine.GetOpenBundles() == (overtaking ? "meadow " : ""));
    // The first round leaves a meadow behind, which mustn't be found when the second expects no
    // Diarist at all.
    Scene::Close();
  }
}

TEST("a hook that fails costs itself alone") {
  Machine machine;
  CHECK(machine.Go({Swamp}) == "swamp made, swamp enters, swamp focus");
  ExpectError("It fails.");
  CHECK(machine.Go({}) == "");

  machine.Go({Trap});
  // Although trap throws on exit, it is still destroyed and meadow is entered.
  CHECK(machine.Go({Meadow}) == "trap exits, trap gone, meadow made, meadow enters, meadow focus");
  ExpectError("It fails.");
}

TEST("while the modal layer shows a state, the others wait") {
  Machine machine(/*modalLayer=*/2);
  // Both are asked for in one frame, but meadow stays queued while alarm is shown.
  CHECK(machine.Go({Meadow, Alarm}) == "alarm made, alarm enters, alarm focus");
  CHECK(machine.Go({Sign}) == "");
  CHECK(machine.Go({NoAlarm}) == "alarm exits, alarm gone");
  // The waiting changes run in the frame after the modal layer has emptied, ground first, and the
  // focus is settled once both are entered.
  CHECK(machine.Go({}) == "meadow made, meadow enters, sign made, sign enters, meadow blur, sign focus");
}

TEST("the flags keep an instance, or load the next one in the background") {
  Machine machine;
  machine.Go({Meadow});
  CHECK(machine.Go({Meadow}) == "meadow exits, meadow gone, meadow made, meadow enters, meadow focus");
  // Without the default flags the instance is kept, so it exits and enters again but is neither
  // destroyed nor made.
  CHECK(machine.Go({Meadow}, Flags::None) == "meadow exits, meadow enters, meadow focus");

  // Keeps the background load from finishing, so that meadow can be seen to stay active meanwhile.
  Background::Hold();
  CHECK(machine.Go({Forest}, Flags::Default | Flags::Async) == "");
  Step(5);
  CHECK(machine.Manager->IsLoading());
  CHECK(machine.Manager->IsStateActive(Meadow));
  Background::Release();
  Step(5);
  // Nothing has cleared the text since the request, so this covers the held frames as well.
  CHECK(heard == "meadow exits, meadow gone, forest made, forest enters, forest focus");
}

TEST("the shipped machine has every state under its constant") {
  using namespace World::SceneSM;
  // No Machine is built here, so the path leads to the shipped content.
  const auto manager = SceneObject::Create("Machine")->AddComponent<StateMachineManager>();
  manager->Initialize(Assets::Load<StateMachine>("states/machine"),
                      MakeShared<Enterprise::AssetManager>(Enterprise::AssetManager::Parameters{
                          ._preferences = MakeShared<Enterprise::Preferences>("states")}),
                      true);
  const std::pair<uint32_t, std::string> lastOfEachLayer[] = {
      {Base::FacePaintingMiniGameState, "FacePaintingMiniGameState"},
      {CharacterTray::CharacterTrayState, "CharacterTrayState"},
      {Dialog::IapShopState, "IapShopState"},
      {Dialog2::LoadingState, "LoadingState"},
      {Dialog3::SubscriptionPageState, "SubscriptionPageState"},
      {Dialog4::VideoErrorPopupState, "VideoErrorPopupState"},
      {NativeDialog::RateThisAppNativeDialogState, "RateThisAppNativeDialogState"}};
  for (const auto& [id, name] : lastOfEachLayer) CHECK(manager->GetLayerAndState(id).second->GetName() == name);

  // Holds views and not copies, so the keys must stay alive until the loop is done.
  std::set<std::string_view> templates;
  Assets::Load<StateMachine>("states/machine")->IterateAllStates([&](auto, auto, List<IAssetReference> assets, auto) {
    // The second member of insert's result is false for a key that is already there, so a template
    // named twice fails here.
    for (const IAssetReference& reference : assets) CHECK(templates.insert(reference.GetRuntimeKey()).second);
  });
}

// The upper layers' classes are registered in lower case, because MakeFiles forms "signDiarist"
// and "alarmDiarist" from the states' names.
REGISTER(Diarist)
REGISTER(Bystander)
REGISTER_AS("signDiarist", SignDiarist)
REGISTER_AS("alarmDiarist", AlarmDiarist)

}  // namespace StateMachineTest
