#include "engine/graphics/DrawState.h"

#include "engine/graphics/ContentHash.h"
#include "engine/graphics/Drawing.h"
#include "engine/graphics/DrawingValues.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/gl/GpuProgram.h"

namespace Engine {

DrawState::DrawState(const Drawing& drawing, const DrawingValues& values)
    : HasSmoothSides(drawing.HasSmoothSides),
      HasPalette(values.GetTexture(BaseProperties::Palette)),
      Stencil(values.GetStencilUse()),
      Clip(drawing.Clip) {
  const Ref<Shader> shader = drawing.Look ? drawing.Look->GetShader() : Shader::GetPlain();
  Source = shader.Get();
  if (drawing.Look) Blend = drawing.Look->GetBlendMode();

  const bool showsSecond = !IsPlain() || values.GetFloat(BaseProperties::SecondShare) > 0;
  Textures = {values.GetMainTexture(), showsSecond ? values.GetTexture(BaseProperties::SecondTexture) : nullptr};
  // A second picture may cover what the first leaves empty.
  if (Textures[MainUnit] && Textures[MainUnit]->GetPage() && !Textures[SecondUnit]) {
    Textures[MainUnit] = Textures[MainUnit]->GetPage();
  }

  Program = &shader->GetProgram(GetFeatures());
  for (PropertyId id : Program->GetOwnTextures()) Textures.push_back(values.GetTexture(id));
  for (const GpuProgram::Uniform& uniform : Program->GetOwnUniforms()) {
    for (int index = 0; index < uniform.GetVectorCount(); ++index) {
      OwnValues.push_back(values.GetVector(uniform.Id, {}, index));
    }
  }
}

bool DrawState::IsPlain() const { return Source == Shader::GetPlain().Get(); }

unsigned DrawState::GetFeatures() const {
  unsigned features = 0;
  if (Textures[MainUnit]) features |= WithPicture;
  if (Textures[MainUnit] && Textures[MainUnit]->GetFormat() == PixelFormat::Distance) features |= WithDistances;
  if (Textures[SecondUnit]) features |= WithSecondPicture;
  if (HasPalette) features |= WithPalette;
  if (Clip) features |= WithClip;
  if (HasSmoothSides) features |= WithSmoothSides;
  if (Stencil.Change != StencilChange::Keep) features |= WithCutout;
  return features;
}

uint64_t DrawState::MakeKey() const {
  ContentHash key;
  for (const Ref<Texture>& texture : Textures) {
    key.Add(texture.GetId().Slot | uint64_t(texture.GetId().Generation) << 32);
  }
  key.Add(std::span<const Vector4>(OwnValues));
  const ObjectId shader = Source->GetObjectId();
  key.Add(std::span<const ObjectId>(&shader, 1));
  key.Add(uint64_t(Blend) | uint64_t(HasSmoothSides) << 8 | uint64_t(Stencil.Comparison) << 16 |
          uint64_t(Stencil.Change) << 24 | uint64_t(Stencil.Reference) << 32);
  if (Clip) key.Add(std::span<const ClipRect>(&*Clip, 1));
  return key.Get();
}

bool DrawState::Admits(const DrawState& other) const { return Key == other.Key && (HasPalette || !other.HasPalette); }

uint64_t DrawState::HashContent(ContentHash content) const {
  content.Add(Key ^ uint64_t(HasPalette));
  for (const Ref<Texture>& texture : Textures) {
    const GpuSampling sampling = texture ? texture->GetSampling() : GpuSampling();
    content.Add(texture ? texture->GetOnDevice().GetVersion() : texture.IsSet());
    content.Add(uint64_t(sampling.IsSmooth) | uint64_t(sampling.HasSmallerLevels) << 1 |
                uint64_t(sampling.Repeats) << 2);
  }
  return content.Get();
}

bool DrawState::BindTextures() const {
  for (int unit = 0; unit < std::ssize(Textures); ++unit) {
    const Ref<Texture>& texture = Textures[unit];
    if (!texture && texture.IsSet()) return false;

    GpuTexture::ChooseUnit(unit);
    if (texture) texture->GetOnDevice().BindAsSource(texture->GetSampling());
  }
  return true;
}

}  // namespace Engine
