#include "game/Gameplay/colors/PropColorComponent.h"

#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

bool PropColorComponent::TryGetMaximumPriorityComponent(Ref<PropComponent> prop, Ref<PropColorComponent>& tag) {
  const List<Ref<PropColorComponent>> candidates = prop->FindTags<PropColorComponent>();
  tag = nullptr;
  for (const Ref<PropColorComponent>& candidate : candidates.Backwards()) {
    if (!tag || candidate->_priority > tag->_priority) tag = candidate;
  }
  return tag != nullptr;
}

Ref<PropColorComponent> PropColorComponent::GetMaximumPriorityComponent(Ref<PropComponent> prop) {
  Ref<PropColorComponent> tag;
  if (!TryGetMaximumPriorityComponent(prop, tag)) {
    throw Error("PropColorComponent not found on prop " + prop->GetName() + ".");
  }
  return tag;
}

Guid PropColorComponent::ParseGuidOrDefault(const Text& text) { return Guid::ParseOrEmpty(text.OrEmpty()); }

void PropColorComponent::OnInit(Shared<SavedProp> savedProp) {
  if (!savedProp || !savedProp->PropColors) return;
  const Shared<SavedPropColorTag> saved = savedProp->PropColors.GetOrDefault(GetTagId());
  if (!saved) return;

  SetColorDataWithoutNotify({saved->PrimaryColor, saved->SecondaryColor}, ParseGuidOrDefault(saved->ColorVariation));
  _onColorDataLoaded.Raise(_colorPair, _colorVariation);
}

void PropColorComponent::OnSave(Shared<SavedProp> savedProp) {
  const auto saved = MakeShared<SavedPropColorTag>();
  saved->PrimaryColor = _colorPair.GetPrimaryColor();
  saved->SecondaryColor = _colorPair.GetSecondaryColor();
  saved->ColorVariation = _colorVariation.ToString();
  savedProp->PropColors.Set(GetTagId(), saved);
}

void PropColorComponent::SetColorData(const ColorPair& colorPair, Guid colorVariation) {
  SetColorDataWithoutNotify(colorPair, colorVariation);
  _onColorDataChanged.Raise(_colorPair, _colorVariation);
}

void PropColorComponent::SetColorDataWithoutNotify(const ColorPair& colorPair, Guid colorVariation) {
  _colorPair = colorPair;
  _colorVariation = colorVariation;
}

void PropColorComponent::CopyColorDataFrom(Ref<PropColorComponent> other) {
  SetColorData(other->_colorPair, other->_colorVariation);
}

void PropColorComponent::CopyColorDataFrom(Ref<PropComponent> prop) {
  if (const auto other = prop->GetTag<PropColorComponent>()) CopyColorDataFrom(other);
}

void PropColorComponent::CopyColorDataTo(Ref<PropComponent> prop) {
  const List<Ref<PropColorComponent>> others = prop->FindTags<PropColorComponent>();
  for (const Ref<PropColorComponent>& other : others.Backwards()) other->SetColorData(_colorPair, _colorVariation);
}

REGISTER(PropColorComponent, &PropColorComponent::SetColorData, &PropColorComponent::SetColorPair,
         &PropColorComponent::SetColorVariation, &PropColorComponent::CopyColorDataTo,
         static_cast<void (PropColorComponent::*)(Ref<PropComponent>)>(&PropColorComponent::CopyColorDataFrom))

}  // namespace Corvane::World
