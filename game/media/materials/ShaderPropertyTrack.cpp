/*
 * Animates material properties, one for each clip, on the material that a TimelineShaderComponent
 * provides. The mixer saves the original values before its first write, then in each frame applies
 * the clips up to the first weighted one, or writes the originals back. Values of all kinds travel
 * as a Vector4, which Choose packs and WriteValue stores.
 */
#include "game/media/materials/ShaderPropertyTrack.h"

#include "engine/math/Math.h"

namespace Corvane::World {
namespace {

class ShaderPropertyMixerBehaviour : public MixerBehaviourBase {
 public:
  void RevertChanges() override {
    if (!_trackBinding) return;
    // A material that is animated in place stays, also when another track has reverted the component already.
    const Ref<Material> original = _trackBinding->GetOriginalMaterial();
    if (TimelineShaderComponent::IsInstanceMaterial(original)) SetOriginalValues(original);
    if (!_trackBinding->IsAnimating()) return;

    // The component keeps its animated copy for the next play, so the copy must hold the original
    // values again before it is taken off.
    SetOriginalValues(_trackBinding->GetAnimatedMaterial());
    _trackBinding->RevertMaterial();
  }

 private:
  /// Kept here, since the inputs are gone before their mixer is.
  struct SavedClip {
    Ref<ShaderPropertyClip> Clip;
    Vector4 OriginalValue;
  };

  void ProcessFrame(const FrameData&, Ref<Object> bound) override {
    _trackBinding = bound.As<TimelineShaderComponent>();
    if (!_trackBinding) return;

    // Must come before the values are saved, since it renews what GetOriginalMaterial returns.
    _trackBinding->AssignAnimatedMaterial();
    // Saved just once: a material animated in place is its own original, and a later read would
    // return tweened values.
    if (_clips.empty()) SaveOriginalValues();

    const Ref<Material> material = _trackBinding->GetAnimatedMaterial();
    const int active = FindFirstWeighted();
    active < 0 ? SetOriginalValues(material) : Apply(material, active);
    if (const auto listener = _trackBinding.As<IMaterialUpdated>()) listener->OnUpdateMaterial();
  }

  void SaveOriginalValues() {
    for (int i = 0; i < GetInputCount(); ++i) {
      const auto clip = GetBehaviour<PlayableBehaviourBase>(i).ClipReference.As<ShaderPropertyClip>();
      _clips.push_back({clip, clip->ReadValue(_trackBinding->GetOriginalMaterial())});
    }
  }

  void Apply(Ref<Material> material, int active) const {
    // Off first: a neighbour may have the same keyword.
    for (const SavedClip& saved : _clips) saved.Clip->SetKeywordsEnabled(material, false);
    _clips[active].Clip->SetKeywordsEnabled(material, true);
    // Earlier clips are written too, so what they moved stays moved while a later clip works on
    // another property. With 2 active, clips 0, 1 and 2 are written in this order: on a shared
    // property the last one wins, and a tween from Current starts at what the clip before it has
    // just written.
    for (int i = 0; i <= active; ++i) {
      _clips[i].Clip->Tween(material, _clips[i].OriginalValue, GetInput(i)->GetNormalizedTime());
    }
  }

  void SetOriginalValues(Ref<Material> material) const {
    for (const SavedClip& saved : _clips) {
      if (!saved.Clip) continue;
      saved.Clip->WriteValue(material, saved.OriginalValue);
      saved.Clip->SetKeywordsEnabled(material, false);
    }
  }

  Ref<TimelineShaderComponent> _trackBinding;
  std::vector<SavedClip> _clips;  // one for each input
};

}  // namespace

void ShaderPropertyClip::Read(const JsonValue& json, ContentReader& reader) {
  Base::Read(json, reader);
  // The offset and scale of a texture are in a vector of their own, named after the texture with
  // "_ST" added.
  const bool isTexture = trackShaderPropertyType == SupportedTypes::Texture;
  _propertyId = PropertyId(trackShaderPropertyName + (isTexture ? "_ST" : ""));
}

Vector4 ShaderPropertyClip::ReadValue(Ref<Material> material) const {
  if (material && material->Has(_propertyId)) return material->GetVector(_propertyId);
  // Stands in for a property that the material lacks. For a texture it is (1, 1, 0, 0), which is
  // scale 1 without an offset.
  return Choose(Color::Clear, 0, {}, {}, {1, 1});
}

void ShaderPropertyClip::WriteValue(Ref<Material> material, Vector4 value) const {
  if (trackShaderPropertyType == SupportedTypes::Texture && !useTextureScale) {
    // Keeps the material's own scale: with (2, 2, 0, 0) there and (1, 1, 0.5, 0) to write, the
    // result is (2, 2, 0.5, 0).
    value = {Vector2(ReadValue(material)), value.z, value.w};
  }
  material->SetVector(_propertyId, value);
}

void ShaderPropertyClip::Tween(Ref<Material> material, Vector4 original, float time) const {
  Vector4 from = original;
  if (defaultValueType == ShaderDefaultValue::Current) from = ReadValue(material);
  if (defaultValueType == ShaderDefaultValue::None) {
    from = Choose(fromTrackColor, fromTrackFloat, fromTrackVector, fromTrackTextureOffset, fromTrackTextureScale);
  }
  const Vector4 to = Choose(trackColor, trackFloat, trackVector, trackTextureOffset, trackTextureScale);
  // Unclamped, so a curve may overshoot: from 0 to 10, a curve value of 1.2 gives 12.
  WriteValue(material, LerpUnclamped(from, to, trackInterpolation.Evaluate(time)));
}

void ShaderPropertyClip::SetKeywordsEnabled(Ref<Material> material, bool isEnabled) const {
  for (const std::string& keyword : keywordsToAppend) material->SetKeywordEnabled(PropertyId(keyword), isEnabled);
}

Vector4 ShaderPropertyClip::Choose(Color color, float number, Vector4 vector, Vector2 offset, Vector2 scale) const {
  switch (trackShaderPropertyType) {
    case SupportedTypes::Color:
      return {color.R, color.G, color.B, color.A};
    case SupportedTypes::Float:
    case SupportedTypes::Range:
      return {number, 0, 0, 0};
    case SupportedTypes::Texture:
      return {scale, offset};
    case SupportedTypes::Vector:
      return vector;
  }
  throw OutOfRangeError();
}

Ref<Playable> ShaderPropertyTrack::CreateTrackMixer(Ref<PlayableGraph> graph, Ref<SceneObject>) {
  return AddMixer<ShaderPropertyMixerBehaviour>(graph);
}

REGISTER(ShaderPropertyClip)
REGISTER(ShaderPropertyTrack)

}  // namespace Corvane::World
