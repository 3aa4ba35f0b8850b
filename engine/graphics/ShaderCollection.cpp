/*
 * Compiles the common variants of some shaders in small steps. A single counter numbers all pairs
 * of shader and variant; WarmUp moves it on, and the collection is done when it reaches the
 * variant count.
 */
#include "engine/graphics/ShaderCollection.h"

#include "engine/device/Window.h"

namespace Engine {
namespace {

/// What screens commonly use. Rarer variants are compiled when they are first drawn.
constexpr unsigned CommonShaderVariants[] = {
    0,
    WithPicture,
    WithPicture | WithClip,
    WithPicture | WithPalette,
    WithPicture | WithSecondPicture,
    WithPicture | WithDistances,
    WithPicture | WithDistances | WithClip,
};
constexpr int CommonShaderVariantCount = std::size(CommonShaderVariants);

}  // namespace

Ref<ShaderCollection> ShaderCollection::Create(List<Ref<Shader>> shaders) {
  Ref<ShaderCollection> collection = MakeAsset<ShaderCollection>();
  // A list of its own, because the numbering in WarmUp depends on its length and order.
  collection->_shaders = shaders.Clone();
  return collection;
}

int ShaderCollection::GetVariantCount() const { return _shaders.Count() * CommonShaderVariantCount; }

bool ShaderCollection::WarmUp(int variantCount) {
  for (int left = std::max(variantCount, 1); left > 0 && !IsWarmedUp(); --left) {
    const int variant = _warmedUpCount++;
    // The variant has been counted already, so headless callers who wait for the end reach it too.
    if (Window::IsHeadless()) continue;

    // Each shader has 7 numbers in a row: number 16 is variant 2 of shader 2, both counted from 0.
    const Ref<Shader> shader = _shaders[variant / CommonShaderVariantCount];
    (shader ? shader : Shader::GetPlain())->GetProgram(CommonShaderVariants[variant % CommonShaderVariantCount]);
  }
  return IsWarmedUp();
}

REGISTER(ShaderCollection)

}  // namespace Engine
