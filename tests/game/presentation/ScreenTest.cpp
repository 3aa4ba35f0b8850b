/*
 * Plays whole screens through the state machine: what is in front, when input is off, how requests
 * wait, how cameras stack, and which transitions, music and effects are used. ShowGarden puts a
 * small screen in the place of the world map, and the tests open dialogs above it by button, by
 * state action or directly. Opening and closing take time, so a check right after a call sees the
 * transition under way, and one after Settle sees the finished state. The later tests build single
 * components without a screen.
 */
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/controls/PointerEvents.h"
#include "game/managers/purchases/RefundManager.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/presentation/DeveloperMenuInfo.h"
#include "game/presentation/MusicManager.h"
#include "game/presentation/StateTransitionComponent.h"
#include "game/presentation/VfxLibrary.h"
#include "game/states/StateAction.h"

#include "tests/support/Templates.h"
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace ScreenTest {

using namespace Testing;

/// Stands for the world map: a common screen with two cameras, and a button that opens a dialog.
Ref<BaseState> ShowGarden(TestGame& game) {
  // The order of the camera stack matters: World comes first and is the lowest, and the camera
  // test reads the two by index. The button names its action as class and method, and the class
  // must be the screen's own, BlankState.
  const auto garden = Build(R"({ "from": "screens/common/screen", "name": "Garden",
    "components": [{ "add": true, "is": "BlankState", "stateTransitionComponent": "#",
                     "cameraStack": ["#World", "#UiCamera"], "canvases": ["#Canvas"] }],
    "children": [
      { "add": true, "name": "World", "components": [{ "is": "Camera", "clearMode": "Nothing" }] },
      { "name": "Canvas", "children": [{ "name": "Safe", "children": [
        { "add": true, "name": "Bell", "from": "templates/widgets/round-blue", "anchor": "TopLeft",
          "components": [{ "is": "ButtonUI", "stateAction": "BlankState.OpenNoInternetState" }] }] }] }] })")
                          ->GetComponent<BaseState>();
  // The garden has to take the state's place before the state is shown.
  game.Replace(SceneSM::Base::WorldMapState, garden);
  game.Show(SceneSM::Base::WorldMapState);
  return garden;
}

TEST("a button opens a dialog with input off in between, and the back key brings the screen below to the front") {
  TestGame game;
  // A state can be the front one of the machine without being "in front" yet.
  CHECK(!game.GetFront()->IsInFront());
  const Ref<BaseState> garden = ShowGarden(game);
  CHECK(garden->IsInFront());

  game.Tap("Bell");
  CHECK(game.GetFrontName() == "NoInternetState");
  CHECK(!garden->IsInFront());
  CHECK(game.GetFront()->IsInTransitionIn());
  CHECK(!PointerEvents::IsEnabled());
  // This press comes while the dialog is still moving in and is lost: after settling, the dialog
  // is still there.
  game.PressBack();
  game.Settle();
  CHECK(game.GetFrontName() == "NoInternetState");
  CHECK(PointerEvents::IsEnabled());

  // An enabled developer menu keeps the back key from the dialog; once it is disabled, the next
  // press closes the dialog.
  const auto menu = SceneObject::Create("Menu")->AddComponent<DeveloperMenuInfo>();
  game.PressBack();
  CHECK(!game.GetFront()->IsInTransitionOut());
  menu->SetEnabled(false);

  game.PressBack();
  CHECK(game.GetFront()->IsInTransitionOut());
  // The screen below was covered but never left, so it plays no transition of its own when the
  // dialog goes.
  CHECK(!garden->IsInTransition());
  CHECK(!PointerEvents::IsEnabled());
  game.Settle();
  CHECK(game.GetFront() == garden);
  CHECK(garden->IsInFront());
  CHECK(PointerEvents::IsEnabled());
  // Closing also removes the dialog's object from the scene.
  CHECK(!Scene::Find("NoInternet"));
}

TEST("a dialog of the phone's takes fingers, also while a screen opens another beneath it") {
  TestGame game;
  const Ref<BaseState> garden = ShowGarden(game);
  // The phone's dialog is replaced by a blank state, as only its layer matters here.
  game.ReplaceByBlank(SceneSM::NativeDialog::InterstitialNativeDialogState);
  game.Show(SceneSM::NativeDialog::InterstitialNativeDialogState);
  // The new dialog lands on a lower layer than the phone's, so the front doesn't change. Its
  // transition, which would otherwise switch input off, must not leave the dialog above it without
  // fingers.
  garden->OpenNoInternetState();
  Wait(2);
  CHECK(game.GetFrontName() == "InterstitialNativeDialogState");
  CHECK(PointerEvents::IsEnabled());

  // Showing the default state empties the layer, and the dialog opened meanwhile becomes the front
  // one.
  game.Show(SceneSM::NativeDialog::DefaultState);
  CHECK(game.GetFrontName() == "NoInternetState");
}

TEST("of two actions in one frame only the first runs") {
  TestGame game;
  ShowGarden(game);
  const auto actions = PresentationSystem::Instance()->GetStateActionManager();
  // It finds nobody to run it, yet still uses up this frame's one action, so the valid one after
  // it is dropped and the world map stays in front.
  actions->Invoke({"BaseState", "OpenNoInternetState"});  // no controller is of just that class
  actions->Invoke({"BlankState", "OpenNoInternetState"});
  game.Settle();
  CHECK(game.GetFrontName() == "WorldMapState");

  actions->Invoke({"BlankState", "OpenNoInternetState"});
  game.Settle();
  CHECK(game.GetFrontName() == "NoInternetState");
  // A method that the class doesn't have is refused when the button is built, not when it is
  // tapped.
  CHECK_THROWS(Build(R"({ "components": [{ "is": "ButtonUI", "stateAction": "BlankState.Fly" }] })"));
}

TEST("a screen's requests wait for its transitions, one for each time that it comes in, and never reach downwards") {
  TestGame game;
  const Ref<BaseState> garden = ShowGarden(game);
  game.ReplaceByBlank(SceneSM::Dialog::SettingsState);

  // Starts the garden's way in once more, so that both requests are queued during a transition.
  // After five frames nothing has happened; after settling, only the first has been carried out,
  // and the Dialog layer is still empty.
  garden->BringToFront("StartupState");
  garden->QueueStateChange(SceneSM::Dialog4::NoInternetState);
  garden->QueueStateChange(SceneSM::Dialog::SettingsState);
  Step(5);
  CHECK(game.GetFront() == garden);
  game.Settle();
  CHECK(game.GetFrontName() == "NoInternetState");
  CHECK(!game.GetMachine()->IsLayerActive(SceneSM::Layer::Dialog));
  // The dialog in front is on the Dialog4 layer, and CloseDialog concerns the Dialog layer beneath
  // it.
  CHECK_THROWS_WITH(game.GetFront()->CloseDialog(),
                    "You should not change the state of the layers below the current layer");

  // Closing the dialog lets the garden come in again, which releases the second request.
  game.PressBack();
  game.Settle();
  CHECK(game.GetFrontName() == "SettingsState");
}

TEST("cameras are stacked by layer, and an opaque screen switches those below off only while it is fully in") {
  TestGame game;
  const auto cameras = ShowGarden(game)->GetCameraStack();
  game.Show(SceneSM::Dialog4::NoInternetState);
  const Ref<BaseState> dialog = game.GetFront();
  const Ref<Camera> top = dialog->GetCameraStack().First();
  // Depths count on through the layers: the garden's cameras have 0 and 1, so the dialog's first
  // one gets 2.
  CHECK(cameras[1]->GetDepth() == 1);
  CHECK(top->GetDepth() == 2);
  CHECK(dialog->GetTransform()->GetPosition().x == 1000);
  CHECK(top->GetTransform()->GetPosition().x == 1500);
  // The lowest camera clears the colour, although it was built with "Nothing"; one above it clears
  // only the stencil, or it would wipe out the picture below.
  CHECK(cameras[0]->GetClearMode() == ClearMode::Color);
  CHECK(top->GetClearMode() == ClearMode::Stencil);

  dialog->SetOpaque(true);
  // Moves the opaque dialog in anew. Until that is finished the garden can still be seen around
  // it, so its camera must stay on even when visibility is worked out in between.
  dialog->BringToFront("");
  BaseState::UpdateStateVisibility();
  CHECK(cameras[0]->IsEnabled());
  game.Settle();
  CHECK(!cameras[0]->IsEnabled());
  // With the garden's cameras off, the dialog's is the lowest and takes over clearing the colour.
  CHECK(top->GetClearMode() == ClearMode::Color);
  // There is no Settle before the next check: the garden has to be back as soon as the dialog
  // begins to leave.
  dialog->CloseDialog4();
  CHECK(cameras[0]->IsEnabled());
}

TEST("a refund closes every dialog and goes to the world map, but leaves the start alone") {
  TestGame game;
  game.ReplaceByBlank(SceneSM::Base::WorldMapState);
  game.ReplaceByBlank(SceneSM::Base::GameplayState);
  // The first round raises the refund over the start, where only the dialog closes. The last line
  // of the loop then shows the gameplay, so the second round raises it there and ends on the world
  // map.
  for (const std::string expected : {"StartupState", "WorldMapState"}) {
    game.Show(SceneSM::Dialog4::NoInternetState);
    game->GetRefundManager()->OnRefund.Raise();
    game.Settle();
    CHECK(game.GetFrontName() == expected);
    game.Show(SceneSM::Base::GameplayState);
  }
}

TEST("a transition is chosen by the other state's name, and what is set for the next one holds once") {
  const TestGame game;  // the timelines make sounds
  const auto screen = Build(R"({ "from": "screens/common/low-dialog" })");
  const auto transitions = screen->GetComponent<StateTransitionComponent>();
  CHECK(transitions->PlayTransitionIn("WorldMapState") == doctest::Approx(0.3));
  CHECK(transitions->PlayTransitionIn("PopupState") == 0);

  // Both settings are made before a way out. The skip makes the first one take no time, and the
  // duration is gone as well by the next way in, which takes its usual 0.3 and not 1.5.
  transitions->SetSkipNextTransitionOut(true);
  transitions->SetTransitionInDurationOverride(1.5);
  CHECK(transitions->PlayTransitionOut("default") == 0);
  CHECK(transitions->PlayTransitionOut("default") == doctest::Approx(0.2));
  CHECK(transitions->PlayTransitionIn("") == doctest::Approx(0.3));

  // The override wins over the choice by name: "PopupState" would take 0, but now lasts 0.2 like
  // the way out that was put in its place.
  transitions->SetNextTransitionInOverride(transitions->GetDefaultTransitionOut());
  CHECK(transitions->PlayTransitionIn("PopupState") == doctest::Approx(0.2));
  transitions->SetTransitionInDurationOverride(1.5);
  CHECK(transitions->PlayTransitionIn("") == 1.5);
  // Back to 0, so neither the override nor the duration has outlived its one use.
  CHECK(transitions->PlayTransitionIn("PopupState") == 0);
}

TEST("a screen's music goes on, begins anew or ends, by its mode") {
  const TestGame game;
  const auto music = PresentationSystem::Instance()->GetMusicManager();
  const auto state = [](std::string fields) {
    return Build(R"({ "components": [{ "is": "MusicStateComponent", )" + fields + "}] }")
        ->GetComponent<MusicStateComponent>();
  };
  // Tells a new start from music that goes on by the time played: after this wait a clip that has
  // just started is at about 3 seconds, one from the step before at about 6, and the limit is 4.
  const auto playing = [] {
    Wait(3);  // the old one fades
    for (const Ref<AudioSource> source : Scene::FindComponents<AudioSource>()) {
      if (source->IsPlaying()) return source->GetClip()->GetName() + (source->GetTime() > 4 ? " goes on" : " begins");
    }
    return std::string("silence");
  };
  const auto map = state(R"("musicEventData": "sounds/music/map", "stopAt": "OnExit")");
  // Each step builds on the music left by the one before. A screen without music, or with
  // KeepExisting, changes nothing; by default the same clip goes on and another replaces it;
  // Override starts even the same clip anew, and without a clip it stops the music.
  const std::pair<Ref<MusicStateComponent>, std::string> steps[] = {
      {map, "map begins"},
      {map, "map goes on"},
      {nullptr, "map goes on"},
      {state(R"("musicEventData": "sounds/music/home", "playMode": "KeepExisting")"), "map goes on"},
      {state(R"("musicEventData": "sounds/music/map", "playMode": "Override")"), "map begins"},
      {state(R"("musicEventData": "sounds/music/home")"), "home begins"},
      {state(R"("playMode": "Override")"), "silence"},
      {map, "map begins"}};
  for (const auto& [next, expected] : steps) {
    music->OnTransition(next);
    const std::string found = playing();
    CHECK_MESSAGE(found.ends_with(expected), found);
  }

  // While disabled, the manager ignores the transition to "home" but still obeys stop triggers.
  // OnSentToBack has no effect, since this state asks to be stopped at OnExit.
  music->SetEnabled(false);
  music->OnTransition(steps[5].first);
  music->StopMusicIfTrigger(map, StopMusicTrigger::OnSentToBack);
  CHECK(playing().ends_with("map goes on"));
  music->StopMusicIfTrigger(map, StopMusicTrigger::OnExit);
  CHECK(playing() == "silence");
  // Every audio instance taken during the steps has been given back.
  CHECK(AudioManager::GetNumberOfAcquiredInstances() == 0);
}

TEST("an effect is found by its very name for as long as its library is enabled") {
  const auto effects = MakeShared<VfxLibraryManager>();
  // The manager must be in place before the library is built, because the library enters its
  // effects there when it is enabled.
  VfxLibraryManager::SetInstance(effects);
  const auto library = Build(R"({ "components": [{ "is": "VfxLibrary" }],
    "children": [{ "name": "Splash", "active": false, "children": [{ "name": "Drop" }] }] })");
  const VfxPrefabIdentifier splash("Splash");

  CHECK(effects->GetPrefab(splash)->GetName() == "Splash");
  CHECK(!effects->TryGetPrefab(VfxPrefabIdentifier("splash")));
  // Only direct children of the library count as effects, and "Drop" lies one level deeper.
  CHECK(!effects->TryGetPrefab(VfxPrefabIdentifier("Drop")));
  CHECK_THROWS_WITH(effects->GetPrefab(VfxPrefabIdentifier(" ")), "Invalid identifier");
  library->SetActive(false);
  // An unknown name gives another error than a blank one, and names the effect that was asked for.
  CHECK_THROWS_WITH(effects->GetPrefab(splash), "Unable to get VFX prefab with ID Splash");
  library->SetActive(true);
  CHECK(effects->TryGetPrefab(splash));
}

}  // namespace ScreenTest
