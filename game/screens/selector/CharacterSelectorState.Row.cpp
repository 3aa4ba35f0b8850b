// The selector's row: the characters, the free slots behind them, and the buttons that follow both.

#include "game/screens/selector/CharacterSelectorState.h"

#include <algorithm>

#include "engine/assets/AssetReference.h"
#include "engine/core/WhileAlive.h"
#include "engine/graphics/Renderer.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/Gameplay/camera/DragComponent.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/maps/LevelEditorHelper.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/rendering/PropRenderOrderSetter.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/analytics/events/CreatorEvents.h"
#include "game/data/customization/CharacterBodyOptions.h"
#include "game/data/saved/CharacterRecipe.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/saved/SavedProp.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/inventory/CharacterSlotsManager.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/managers/saving/SaveGameManager.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/timing/AppTiming.h"
#include "game/presentation/dialogs/PopupStateData.h"
#include "game/screens/ads/WatchAdButtonUi.h"
#include "game/screens/selector/CharacterSelectorParts.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

// Leads come first, ordered by their body height option, and then the other characters from the
// oldest to the newest. GetCharacterAbove relies on this split. A character that is neither a lead
// nor made by the user appears only while the level editor is active. Equal keys keep the order of
// the saved map.
std::vector<CharacterSelectorState::SavedCharacter> CharacterSelectorState::GetCharactersInRowOrder() {
  std::vector<SavedCharacter> row;
  std::vector<SavedCharacter> own;
  for (const auto& [id, saved] : Current::UserData()->Characters) {
    const Shared<CharacterRecipe> recipe = saved->CharacterCustomization->CharacterRecipe;
    if (recipe->IsLeadCharacter()) {
      row.emplace_back(id, saved);
    } else if (recipe->CreatedByUser || LevelEditorHelper::IsActive()) {
      own.emplace_back(id, saved);
    }
  }

  std::ranges::stable_sort(row, {}, [](const SavedCharacter& lead) {
    return lead.second->CharacterCustomization->CharacterRecipe->GetBodyHeightOptionDefinition()->GetKlwOrder();
  });
  std::ranges::stable_sort(own, std::less(), [](const SavedCharacter& made) {
    return made.second->CharacterCustomization->CharacterRecipe->CreatedAt;
  });
  row.insert(row.end(), own.begin(), own.end());
  return row;
}

// The number of places taken is also the index of the next free one. Whoever fills a place must
// therefore read it before adding to either list.
int CharacterSelectorState::CountPlaces() const {
  return _charactersInsideScrollView.Count() + _createCharacterSlotsInsideScrollView.Count();
}

void CharacterSelectorState::RefreshCharacters() {
  // Read before the despawn, which empties the list.
  const int shownBefore = _charactersInsideScrollView.Count();
  DespawnCharactersAndSlots();
  // The order of these calls is the order of the row: with 5 characters and 2 free slots, the
  // characters take places 0 to 4, the slots 5 and 6, and the slot for a video 7. The bounds need
  // the final count and so come last.
  for (const auto& [id, saved] : GetCharactersInRowOrder()) SpawnCharacter(id, saved);
  SpawnFreeSlots();
  SpawnRewardedVideoSlot();
  UpdateScrollBounds();

  const int shown = _charactersInsideScrollView.Count();
  // Scrolls to the first place behind the characters, and only if their number has changed or is
  // zero. Otherwise a refresh leaves the player's scroll position alone.
  if (shown != shownBefore || shown == 0) _dragComponent->ScrollTo(-GetPositionX(shown));
  PlaceDeleteButtons();
}

void CharacterSelectorState::SpawnCharacter(const Text& characterId, const Shared<SavedProp>& saved) {
  const Ref<PropComponent> prop = _gameplaySession->GetPropLifeTimeUtils()->SpawnCharacterProp(characterId, saved);
  const Ref<CharacterPropComponent> character = prop->GetCharacterPropComponent();
  if (const auto mud = character->GetMudMachineVFXHolder()) mud->DisableVfx();
  prop->SetGameplayComponentsEnabled(false);
  // The children are props with components of their own, so they are switched off one by one.
  for (const Ref<PropComponent> child : prop->GetChildren()) {
    child->SetGameplayComponentsEnabled(false);
    for (const Ref<Renderer> back : child->GetOrderableComponent()->GetBackFaceRenderers()) back->SetSortingOrder(1);
  }

  const Ref<Transform> place = prop->GetTransform();
  place->SetParent(_characterParent, Keep::LocalValues);
  // The character isn't in the list yet, so CountPlaces gives its own index.
  place->SetLocalPosition({GetPositionX(CountPlaces()), _characterPositionY, 0});
  place->SetLocalScale(_characterScale);
  _charactersInsideScrollView.Add(character);

  // Leads can't be deleted and get no button. The buttons are added in the order of the
  // characters, which lets GetCharacterAbove pair the two lists by index.
  if (!saved->CharacterCustomization->CharacterRecipe->IsLeadCharacter()) {
    const auto button =
        Instantiate(_deleteCharacterButtonTemplate, _deleteCharacterButtonTemplate->GetTransform()->GetParent());
    button->GetOwner()->SetActive(true);
    // Init uses the ButtonUI that Created looks up, so Created has to be over by now.
    button->Init(characterId);
    _deleteCharacterButtons.Add(button);
  }
  PropRenderOrderSetter().SetSortingOrder(prop);
}

// At once: this frame's late update may be over, and the button would show in the middle of the screen.
void CharacterSelectorState::PlaceOver(Ref<Transform> slot, Ref<SceneObject> button) {
  const auto follower = button->RequireComponent<SynchronizeRectTransformWithTransformComponent>();
  follower->SyncWith(slot);
  follower->SyncTransform();
}

void CharacterSelectorState::SpawnFreeSlots() {
  const int unlocked = ManagerSystem::Instance()->GetCharacterSlotsManager()->GetAmountOfUnlockedCharacterSlots();
  const bool isUnlimited = DebugEnableUnlimitedCharacters || LevelEditorHelper::IsActive();
  // Characters on show use up the unlocked slots: 6 unlocked and 4 shown leave 2. A negative
  // result makes no slots. In unlimited mode there is one free slot, however many characters
  // exist.
  const int free = isUnlimited ? 1 : unlocked - _charactersInsideScrollView.Count();

  for (int i = 0; i < free; ++i) {
    // The first slots carry the particles: with 2 free and 1 newly unlocked, only the first glows.
    const Ref<Transform> slot = SpawnSlot(i < _newUnlockedCharacters);
    const Ref<SceneObject> button = Instantiate(_createNewCharacterButton, Ref<Transform>(_canvasRectTransform));
    PlaceOver(slot, button);
    button->SetActive(true);
    _createCharacterButtons.Add(button);
  }
}

// Adds one more place to the row for a slot that is earned by watching a video. Its button is a
// single lasting object, not a clone, so DespawnCharactersAndSlots hides and unregisters it where
// it destroys the others.
void CharacterSelectorState::SpawnRewardedVideoSlot() {
  if (!ManagerSystem::Instance()->GetCharacterSlotsManager()->CanUnlockCharacterWithRewardedVideo()) return;

  PlaceOver(SpawnSlot(false), _adCharacterSlotButton->GetOwner());
  // From now on the button shows itself. Its id is misspelt because the analytics know it so.
  _adCharacterSlotButton->Register(VideoAdPlacementId::CharacterSlot, &OnRewardedVideoCompleted, nullptr, "",
                                   "rewarded-vide-character-slot");
}

// Takes no screen, so it doesn't depend on one when the video ends. It grants the slot but leaves
// the row as it is.
void CharacterSelectorState::OnRewardedVideoCompleted(bool success) {
  if (success) ManagerSystem::Instance()->GetInventoryManager()->AddCharacterSlotFromRewardedVideo();
}

Ref<Transform> CharacterSelectorState::SpawnSlot(bool isNew) {
  const auto slot = Instantiate(_createNewCharacterObject, _characterParent);
  slot->GetTransform()->SetLocalPosition({GetPositionX(CountPlaces()), _characterPositionY, 0});
  slot->GetOwner()->SetActive(true);
  slot->SetNewSlotParticleEnabled(isNew);
  _createCharacterSlotsInsideScrollView.Add(slot);
  return slot->GetTransform();
}

// Fits the scrolling to the number of places, and so must run after the row is filled. An empty
// row has no last place to measure, and its offset is 0.
void CharacterSelectorState::UpdateScrollBounds() {
  const int places = CountPlaces();
  const float width = GetPositionX(places + 2);
  const float offset = places > 0 ? -GetPositionX(places - 1) / 2 : 0;
  _dragComponent->SetContentWidth(width);
  _dragComponent->SetContentOffset(offset);

  // A row that is narrower than the view stays at its left edge.
  const float view = _dragComponent->GetFrustumWorldSize().x;
  // The default limits are only ever widened to include this start. With a width of 30, a view of
  // 20 and an offset of -8 it is -3; default limits of -1 and 4 then become -3 and 4.
  const float start = (width - view) / 2 + offset;
  _dragComponent->SetClampMinMaxX(std::min(start, _dragComponent->GetDefaultMinX()),
                                  std::max(start, _dragComponent->GetDefaultMaxX()), true);

  // The collider is wider than the content by a whole view.
  _dragCollider->SetSize({view + width, _dragCollider->GetSize().y});
  _dragCollider->SetOffset({width / 2 + _firstCharacterPositionX, 0});
}

// Empties the row and all four lists that describe it. They must be cleared together, since places
// are counted and buttons paired from their lengths.
void CharacterSelectorState::DespawnCharactersAndSlots() {
  for (const auto character : _charactersInsideScrollView.Backwards())
    _gameplaySession->GetPropLifeTimeUtils()->Despawn(character->GetProp());
  for (const auto button : _deleteCharacterButtons) Destroy(button->GetOwner());
  for (const auto slot : _createCharacterSlotsInsideScrollView) Destroy(slot->GetOwner());
  for (const auto button : _createCharacterButtons) Destroy(button);
  _charactersInsideScrollView.Clear();
  _deleteCharacterButtons.Clear();
  _createCharacterSlotsInsideScrollView.Clear();
  _createCharacterButtons.Clear();

  _adCharacterSlotButton->GetOwner()->SetActive(false);
  _adCharacterSlotButton->Unregister();
}

// Deleting

Ref<CharacterPropComponent> CharacterSelectorState::GetCharacterAbove(int deleteButtonIndex) const {
  // Only the leads lack a button, so the difference of the counts is the number of leads. With 6
  // characters and 2 buttons there are 4 leads, and button 1 belongs to character 5.
  const int leads = _charactersInsideScrollView.Count() - _deleteCharacterButtons.Count();
  return _charactersInsideScrollView[leads + deleteButtonIndex];
}

// The buttons hang in the canvas and not under the characters, so they are placed anew each frame
// to follow the scrolling row.
void CharacterSelectorState::LateUpdate() { PlaceDeleteButtons(); }

void CharacterSelectorState::PlaceDeleteButtons() {
  for (int i = 0; i < _deleteCharacterButtons.Count(); ++i) {
    _deleteCharacterButtons[i]->UpdatePosition(_worldCamera, _uiCamera, GetCharacterAbove(i)->GetTransform(),
                                               _canvasRectTransform);
  }
}

void CharacterSelectorState::OnDeleteCharacterButtonClicked(ActionData characterId) {
  const auto question = MakeShared<PopupStateData>();
  question->DescriptionText = Localizer::GetText("creator.popup.delete_character");
  question->AcceptButtonText = Localizer::GetText("creator.button.delete");
  // The callback keeps the id and no index, because the row may be rebuilt while the question is
  // open. WhileAlive ties it to this screen, as the lambda holds a bare this.
  question->AcceptAction = WhileAlive(this, [this, id = characterId.As<Text>()] { ConfirmDeleteCharacter(id); });
  QueueStateChange(SceneSM::Dialog4::PopupState, question);
}

void CharacterSelectorState::ConfirmDeleteCharacter(const Text& characterId) {
  int index = 0;
  while (index < _deleteCharacterButtons.Count() && _deleteCharacterButtons[index]->GetCharacterId() != characterId)
    ++index;
  // The character has left the row in the meantime, so there is nothing to delete.
  if (index == _deleteCharacterButtons.Count()) return;

  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  // Both values count from the same start: 90 minutes now and 30 at creation give an age of 60
  // minutes, sent as 3600000. It must be read while the saved character still exists.
  const TimeSpan age =
      managers->GetAppTiming()->GetFirstStartRunningDuration() -
      Current::UserData()->Characters[*characterId]->CharacterCustomization->CharacterRecipe->CreatedAt;
  CharacterSelectorDelete::Create(static_cast<int64_t>(age.GetTotalMilliseconds()), characterId).Post();

  // Looked up before the button is removed, because the pairing depends on both counts. With 6
  // characters and 2 buttons, button 0 means character 4; after the removal it would give 5.
  const Ref<CharacterPropComponent> character = GetCharacterAbove(index);
  Destroy(_deleteCharacterButtons[index]->GetOwner());
  _deleteCharacterButtons.RemoveAt(index);
  _charactersInsideScrollView.Remove(character);
  // The effect takes its place from the character, so this comes before the despawn.
  _deleteCharacterVfxParent->SetPosition(character->GetTransform()->GetPosition());
  _deleteCharacterTimeline->PlayFromStart();
  _gameplaySession->GetPropLifeTimeUtils()->Despawn(character->GetProp(), false);

  managers->GetSaveGameManager()->DeleteCharacter(characterId, GetAssetLoader());
  RefreshStateView();
}

}  // namespace Corvane::World
