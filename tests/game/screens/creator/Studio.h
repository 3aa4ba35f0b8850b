/*
 * Drives the character creator in tests, on top of the world that Town sets up. Open shows the
 * screen and keeps it in Screen; the helpers that tap options or read tabs and recipes go through
 * that pointer, so Edit or OpenNew has to come first. The static lookups read catalogs and saved
 * data and need no open screen.
 */
#pragma once

#include "game/data/saved/DiskSavedUserData.h"
#include "game/managers/Current.h"
#include "game/managers/inventory/InventoryManager.h"
#include "game/screens/creator/CharacterCustomizationState.h"
#include "game/screens/creator/CharacterCustomizationStateUtils.h"
#include "game/screens/creator/CharacterPreview.h"
#include "game/screens/creator/colors/ColorVariationsPanel.h"
#include "game/screens/creator/list/CharacterCustomizationListView.h"
#include "game/screens/creator/tabs/CharacterCustomizationOptionsTab.h"
#include "tests/support/TestOffers.h"
#include "tests/support/Town.h"

namespace Testing {

/// The creator over the world map. Without videos, what is locked isn't listed.
struct Studio : Town {
  static constexpr const char* WithVideos = "googleplay";
  static constexpr const char* WithoutVideos = "amazon";

  explicit Studio(Setup setup = {.StoreGroup = WithoutVideos}) : Town(std::move(setup)) {}

  static Ref<CharacterOption> Option(const Text& id) { return CharacterRecipe::GetOptionDefinition(id); }
  static Ref<CharacterCustomizationGroup> Group(const Text& id) {
    return CharacterCustomizationStateUtils::GetCatalogs().GetGroupCatalog()->GetEntry(id);
  }
  // Null if no character is saved under the id.
  static Shared<CharacterRecipe> Saved(const std::string& id) {
    const Shared<SavedProp> saved = Current::UserData()->Characters.GetOrDefault(id);
    return saved ? saved->CharacterCustomization->CharacterRecipe : nullptr;
  }
  /// "Hoodie 5", "none" for an empty slot, "-" without one.
  static std::string Describe(Shared<CharacterRecipe> recipe, const std::string& group) {
    // The recipe must not be null, so an id passed through Saved has to exist.
    const auto slot = recipe->GroupIdToSlot.GetOrDefault(group);
    if (!slot || !slot->Equipped) return slot ? "none" : "-";
    return *slot->OptionDefinitionId + " " + std::to_string(slot->ColorVariationIndex);
  }

  void Open(Shared<CharacterCustomizationStateData> data) {
    Show(SceneSM::Dialog2::CharacterCustomizationState, data);
    // The cast takes whatever is in front, and REQUIRE ends the test here if that isn't the
    // creator.
    Screen = GetFront().As<CharacterCustomizationState>();
    REQUIRE(Screen);
    Wait(0.2);
  }
  void OpenNew(const Text& id) { Open(MakeShared<CharacterCustomizationStateData>(nullptr, id, true)); }
  /// Amos is big and has a beard; he wears a teal hoodie and navy jeans.
  void Edit(const std::string& id = "Amos") {
    // Hands over the saved recipe to start from, where OpenNew passes only a flag.
    Open(MakeShared<CharacterCustomizationStateData>(nullptr, id, Saved(id)));
  }
  void Close() {
    PressBack();
    Settle();
  }

  /// Taps, and waits for what slides.
  void Choose(std::string_view path) {
    Tap(path);
    Wait(0.35);
  }
  /// Like Choose, for an option that must first be scrolled to.
  void Wear(const Text& id) {
    const auto tab = GetTab(Option(id)->GetGroup()->GetId());
    Screen->EnterTransitionTo(tab);
    // Jumps to the first row of the option's subcategory, not to the option itself, so its row
    // must be within reach from there to be tapped.
    Screen->GetListView()->ScrollToInstant(
        tab->GetSubcategory(Option(id)->GetGroup()->GetSubcategory()->GetId())->GetMinDataIndex());
    Step(2);
    Choose("Row/" + *id);
  }

  // The draft in the preview, which can differ from what Saved returns until it is stored.
  Shared<CharacterRecipe> GetRecipe() const { return Screen->GetCharacterPreview()->GetUnsavedCharacterRecipe(); }
  std::string Wearing(const std::string& group) const { return Describe(GetRecipe(), group); }
  Shared<CharacterCustomizationOptionsTab> GetTab(const Text& group) const {
    return Screen->GetOptionsTabFromGroupDefinition(Group(group));
  }
  // The group as its tab displays it, with options and selection, where Group gives the catalog's
  // definition.
  Shared<DisplayableGroup> GetShown(const Text& group) const { return GetTab(group)->FindGroup(Group(group)); }
  std::string TakeEvents() { return TestOffers::Summarize(Events.Take(), "character-creator"); }

  // Set by Open alone, and not cleared by Close.
  Ref<CharacterCustomizationState> Screen;
  PostedEvents Events;
};

}  // namespace Testing
