/*
 * Fills the developer menu pages for trying out character voices and for preparing the game to be
 * filmed. The voice page looks for the talkback controller of the open location at each action and
 * does without it where there is none. The filming page hides screens and menu buttons, resets
 * clothes and reads prepared characters and maps from JSON text assets. It keeps little state
 * itself: most toggles take their position from the game at Build, so actions that change the
 * picture request a rebuild.
 */
#include "game/devmenu/pages/FilmPages.h"

#include "engine/assets/TextAsset.h"
#include "engine/graphics/Shader.h"
#include "engine/json/Json.h"
#include "engine/ui/Canvas.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/config/ApplicationConfig.h"
#include "game/data/props/PropCatalog.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/devmenu/DeveloperMenuInitializer.h"
#include "game/devmenu/framework/DeveloperMenuComponent.h"
#include "game/devmenu/pages/DisplayPages.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/saving/PersistentDataManager.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/presentation/widgets/FpsCounterPanel.h"
#include "game/screens/actions/CharacterActionsAndEmojisController.h"
#include "game/screens/gameplay/GameplayState.h"
#include "game/screens/talkback/TalkbackController.h"
#include "game/screens/worldmap/WorldMapStateData.h"
#include "game/states/SceneSM.h"
#include "game/states/StateMachineManager.h"

namespace Corvane::World {
namespace {

// The global shader value under this name is the only record of the switch: the toggle reads it
// back instead of keeping a field.
constexpr const char* NoisyBackgroundAnimationDisabled = "NOISY_BACKGROUND_ANIMATION_DISABLED";
constexpr float UsualPitch = 1.45f;

template <class T>
T LoadVideoContentJson(const AssetReference& reference) {
  const auto loader = MakeShared<AssetLoader>(ManagerSystem::GetAssetManager());
  // The text is copied into a string of its own before the loader is disposed, so parsing doesn't
  // depend on the asset still being loaded.
  const std::string json = loader->Load<TextAsset>(reference)->GetText();
  loader->Dispose();
  return FromJson<T>(json);
}

OrderedMap<std::string, Shared<SavedGame>> GetOrMakeSavedGames() {
  const Shared<DiskSavedUserData> saved = Current::UserData();
  if (!saved->SavedGamePerMap) saved->SavedGamePerMap = {};
  return saved->SavedGamePerMap;
}

}  // namespace

// Voices

Ref<TalkbackController> TalkbackPage::FindTalkback() {
  const Ref<BaseState> screen = BaseState::GetBaseScreen();
  // Inactive children are searched too, so a controller that is hidden at the moment is still
  // found. On screens other than a location the result is null, and callers have to check for it.
  return screen.As<GameplayState>() ? screen->GetComponentInChildren<TalkbackController>(Inactive::Include) : nullptr;
}

void TalkbackPage::Build() {
  AddButtonGroup(2, {MakeShared<DeveloperMenuButton>("Request mic permission", &TalkbackPage::RequestMic),
                     MakeShared<DeveloperMenuButton>("Start Talkback", &TalkbackPage::StartTalkback)});
  AddButton("Start Mouth Animation", &TalkbackPage::StartMouthAnimation);
  AddToggle("Use ZTX", _useZtx, [this](bool isOn) { ToggleZtx(isOn); });
  // Only clears the mark of completion, so that the tutorial counts as not yet done.
  AddButton("Enable talkback FTUE", [] { Current::UserData()->FtueData->_talkbackTutorialComplete = false; });
  // The controller is looked up when the slider is released, not during Build, since the player
  // may have gone to another screen in between.
  AddFloatSlider("Pitch", UsualPitch, 0, 4, 1, SliderCallbackMode::OnRelease, [](float pitch) {
    if (const auto talkback = FindTalkback()) talkback->ChangePitch(pitch);
  });
  // The tempo slider is offered only with ZTX on. ToggleZtx requests the rebuild that adds or
  // removes it.
  if (!_useZtx) return;
  AddFloatSlider("Tempo", 1, 0, 4, 1, SliderCallbackMode::OnRelease, [](float tempo) {
    if (const auto talkback = FindTalkback()) talkback->DbgChangeTempo(tempo);
  });
}

// Closes the menu even when there is no controller to ask, unlike StartMouthAnimation, which
// leaves it open when nothing could be started.
void TalkbackPage::RequestMic() {
  if (const auto talkback = FindTalkback()) talkback->RequestMicrophonePermission();
  DeveloperMenuComponent::Instance()->Close();
}

void TalkbackPage::StartTalkback() {
  if (const auto talkback = FindTalkback()) talkback->OnTalkbackButtonClicked();
}

void TalkbackPage::StartMouthAnimation() {
  const auto talkback = FindTalkback();
  if (!talkback) return;
  talkback->DbgStartMouthAnimation();
  DeveloperMenuComponent::Instance()->Close();
}

void TalkbackPage::ToggleZtx(bool useZtx) {
  // Stored whether or not a controller is found, because the rebuild reads this field for the
  // toggle and the tempo slider.
  _useZtx = useZtx;
  if (const auto talkback = FindTalkback()) talkback->DbgToggleZtx(useZtx);
  RequestRebuild();
}

// What the picture shows

void VideoContentPage::Build() {
  AddPage(MakeShared<UIAspectRatioPage>());
  AddPage(MakeShared<UIOffsetPage>());
  AddToggle("UI Visible", IsUiVisible(), [this](bool isOn) { SetIsUiVisible(isOn); });
  AddToggle("DEV Button Visible", DeveloperMenuInitializer::Instance()->GetVisible(),
            &VideoContentPage::SetDevButtonVisible);
  AddToggle("Noisy Background Animation Disabled", GetNoisyBackgroundAnimationDisabled(),
            &VideoContentPage::SetNoisyBackgroundAnimationDisabled);
  AddButton("Reset KLW Characters' Clothes", [this] { ResetKLWCharactersClothes(); });
  AddButton("Unlock ALL Items", [] { ManagerSystem::Instance()->GetGamePurchaseManager()->DebugUnlockAllIaps(); });
  AddButton("Unlock Video Content Characters", &VideoContentPage::UnlockVideoContentCharacters);
  const auto unlockMaps = AddButton("Unlock Video Content Maps", [this] { UnlockVideoContentMaps(); });
  // The button is added in either case. When the maps can't be unlocked it stays visible but can't
  // be pressed, and the footer tells why.
  if (CanUnlockVideoContentMaps()) return;
  unlockMaps->SetInteractable(false);
  AddFooter(
      "Unlocking Video Content Maps is only available after clean install before you enter any scene. After that it "
      "will not be available anymore so you will need to do a clean install.");
}

List<Ref<BaseState>> VideoContentPage::GetScreens() {
  List<Ref<BaseState>> screens;
  for (const auto layer : ManagerSystem::Instance()->GetStateMachineManager()->GetLayerStates()) {
    // Layers whose state isn't a BaseState are left out, so callers needn't check for null.
    if (const Ref<BaseState> screen = BaseState::Of(layer)) screens.Add(screen);
  }
  return screens;
}

// One enabled canvas is enough, so a mixture of shown and hidden canvases counts as visible. With
// no screens or no canvases the answer is false.
bool VideoContentPage::IsUiVisible() {
  for (const auto screen : GetScreens()) {
    for (const auto canvas : screen->GetCanvases()) {
      if (canvas->IsEnabled()) return true;
    }
  }
  return false;
}

void VideoContentPage::SetIsUiVisible(bool isVisible) {
  for (const auto screen : GetScreens()) {
    for (const auto canvas : screen->GetCanvases()) canvas->SetEnabled(isVisible);
    // A location's actions and emojis hang on an object of their own, which is switched apart from
    // the canvases.
    if (const auto location = screen.As<GameplayState>()) {
      location->GetCharacterActionsAndEmojisController()->GetOwner()->SetActive(isVisible);
    }
  }
  // The toggle is then set from IsUiVisible, so it shows what the canvases really are.
  RequestRebuild();
}

// The frame rate panel follows the button, though the toggle takes its position from the button
// alone.
void VideoContentPage::SetDevButtonVisible(bool isVisible) {
  DeveloperMenuInitializer::Instance()->SetVisible(isVisible);
  FpsCounterPanel::Instance()->SetVisible(isVisible);
}

bool VideoContentPage::GetNoisyBackgroundAnimationDisabled() {
  return Shader::GetGlobals().GetInt(NoisyBackgroundAnimationDisabled) != 0;
}

void VideoContentPage::SetNoisyBackgroundAnimationDisabled(bool isDisabled) {
  Shader::GetGlobals().SetInt(NoisyBackgroundAnimationDisabled, isDisabled);
}

// The prepared world

void VideoContentPage::ResetKLWCharactersClothes() {
  // The ids are gathered before the screens change, and the callback below gets its own copy of
  // the list, as this method has long returned when it runs.
  List<Text> leads;
  for (const auto& [id, character] : Current::UserData()->Characters) {
    if (character->CharacterCustomization->CharacterRecipe->IsLeadCharacter()) leads.Add(id);
  }

  const Ref<StateMachineManager> machine = ManagerSystem::Instance()->GetStateMachineManager();
  // The three upper layers go to their default states and the base layer to the world map. These
  // changes are only queued, so the clothes can't be reset right here.
  machine->QueueStateChange(SceneSM::Dialog::DefaultState);
  machine->QueueStateChange(SceneSM::Dialog2::DefaultState);
  machine->QueueStateChange(SceneSM::CharacterTray::DefaultState);
  machine->QueueStateChange(SceneSM::Base::WorldMapState, MakeShared<WorldMapStateData>(nullptr));
  _loadingCompleted = machine->OnAfterStateLoadingComplete.Add(this, [this, machine, leads](auto&&...) {
    // Four changes were queued, and the event may come while some of them are still waiting. Such
    // calls are ignored; the reset happens at the first one that finds the queue empty.
    if (machine->IsAnyStateQueued()) return;
    // Makes the callback work once only; otherwise each later screen change would reset the
    // clothes again.
    _loadingCompleted.Disconnect();
    ManagerSystem::Instance()->GetPersistentDataManager()->ResetKLWCharactersClothes(leads);
  });
  DeveloperMenuComponent::Instance()->Close();
}

void VideoContentPage::UnlockVideoContentCharacters() {
  const auto prepared = LoadVideoContentJson<OrderedMap<std::string, Shared<SavedProp>>>(
      ApplicationConfig::Instance()->GetVideoContentCharactersTextAsset());
  for (const auto& [id, character] : prepared) {
    // The asset may hold other characters as well, and only those created by a user are taken.
    // TryAdd keeps a character already saved under the same id, so a second press doesn't
    // overwrite it.
    if (character->CharacterCustomization->CharacterRecipe->CreatedByUser) {
      Current::UserData()->Characters.TryAdd(id, character);
    }
  }
}

bool VideoContentPage::CanUnlockVideoContentMaps() const {
  // The field covers only the life of this page object, since it isn't saved. The camera position
  // is part of the user data, so it keeps the button locked in later runs too.
  return !_didUnlockMaps && !Current::UserData()->WorldMapCameraPositionX;
}

void VideoContentPage::UnlockVideoContentMaps() {
  const auto prepared = LoadVideoContentJson<OrderedMap<std::string, Shared<SavedGame>>>(
      ApplicationConfig::Instance()->GetVideoContentMapsTextAsset());
  for (const auto& [mapId, game] : prepared) GetOrMakeSavedGames().Set(mapId, game);
  UnlockBuilderMaps();
  // Set before the rebuild, because Build asks CanUnlockVideoContentMaps and then locks the
  // button.
  _didUnlockMaps = true;
  RequestRebuild();
}

void VideoContentPage::UnlockBuilderMaps() {
  for (const auto entry : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    const AssetReference demo = entry->GetLockedDemoStateTextAssetReference();
    // Both conditions are needed: the entry must be a root, and its reference must be valid before
    // anything is loaded through it. Other entries are passed over without stopping the loop.
    if (!entry->IsRoot() || !demo.RuntimeKeyIsValid()) continue;
    GetOrMakeSavedGames().Set(*entry->GetId(), LoadVideoContentJson<Shared<SavedGame>>(demo));
  }
}

}  // namespace Corvane::World
