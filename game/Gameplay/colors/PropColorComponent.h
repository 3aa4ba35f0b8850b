#pragma once

#include "game/Gameplay/props/PropTag.h"
#include "game/data/colors/ColorPair.h"
#include "game/data/colors/ColorVariationSet.h"

namespace Corvane::World {

/// Keeps and saves the colours of its prop: a pair, and a variation of a palette. Others show them.
class PropColorComponent : public PropTag {
 public:
  /// Of equal priorities, the one that is later in the prop's list of tags of this class.
  static bool TryGetMaximumPriorityComponent(Ref<PropComponent> prop, Ref<PropColorComponent>& tag);
  /// Throws for a prop without one.
  static Ref<PropColorComponent> GetMaximumPriorityComponent(Ref<PropComponent> prop);
  static Guid ParseGuidOrDefault(const Text& text);

  int GetPriority() const { return _priority; }
  ColorPair GetColorPair() const { return _colorPair; }
  Guid GetColorVariation() const { return _colorVariation; }

  void SetColorData(const ColorPair& colorPair, Guid colorVariation);
  void SetColorPair(const ColorPair& colorPair) { SetColorData(colorPair, _colorVariation); }
  void SetColorVariation(SerializedGuid colorVariation) { SetColorData(_colorPair, colorVariation); }
  void SetColorDataWithoutNotify(const ColorPair& colorPair, Guid colorVariation);
  void SetColorPairWithoutNotify(const ColorPair& colorPair) { _colorPair = colorPair; }
  void SetColorVariationWithoutNotify(SerializedGuid colorVariation) { _colorVariation = colorVariation; }

  void CopyColorDataFrom(Ref<PropColorComponent> other);
  /// Nothing from a prop without colours.
  void CopyColorDataFrom(Ref<PropComponent> prop);
  /// To all of its colour tags.
  void CopyColorDataTo(Ref<PropComponent> prop);

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  int _priority = 0;
  ColorPair _colorPair;
  SerializedGuid _colorVariation;
  AuthoredEvent<ColorPair, Guid> _onColorDataLoaded;  // only when there was a record
  AuthoredEvent<ColorPair, Guid> _onColorDataChanged;

  FIELDS(PropTag, _priority, _colorPair, _colorVariation, _onColorDataLoaded, _onColorDataChanged)
};

}  // namespace Corvane::World
