#pragma once

#include <array>
#include <span>

#include "engine/graphics/CornerRect.h"
#include "engine/graphics/DrawModes.h"
#include "engine/graphics/gl/GpuTexture.h"

namespace Engine {

/// The colours that the greys of a picture take, from dark to light.
struct Palette {
  std::array<uint32_t, 4> Colors{};  // bytes, multiplied by their opacity
  float Share = 0;                   // 1 when the picture takes them

  bool IsOpaque() const { return Share == 0 || (Colors[0] & Colors[1] & Colors[2] & Colors[3]) >> 24 == 255; }
};

struct GpuVertex {
  Vector2 World;
  Vector2 Uv;
  Vector2 SecondUv;
  Vector4 Tint;  // multiplied by its opacity; light may lift it above 1
  float SecondShare = 0;
  Palette Colors;
  float Across = 0;  // the geometry's own v, for smooth sides
};

struct StencilUse {
  StencilComparison Comparison = StencilComparison::Always;
  int Reference = 0;
  StencilChange Change = StencilChange::Keep;

  bool IsIdle() const { return Comparison == StencilComparison::Always && Change == StencilChange::Keep; }
  bool operator==(const StencilUse&) const = default;
};

/// The steps of drawing into a target, in the order in which they are taken.
class GpuPass {
 public:
  /// Whether the processor draws, since the machine has no graphics card.
  static bool IsSoftware();

  static void Begin(GpuTexture& target, bool withStencil);
  /// For those who only read what it shows.
  static void BeginReading(GpuTexture& target);
  /// Nothing outside is drawn or wiped, until the next pass begins.
  static void LimitTo(const PixelRect& area);
  static void ClearColor(Color color);
  static void ClearStencil();
  static void Upload(std::span<const GpuVertex> vertices, std::span<const uint32_t> indices);
  static void UseModes(BlendMode blend, const StencilUse& stencil);
  /// Draws a range of the uploaded indices with the program, textures and modes now in use.
  static void Draw(size_t firstIndex, size_t indexCount);
  /// Copies a part of another texture into the target, with its bottom left there.
  static void Copy(GpuTexture& from, const PixelRect& part, Vector2Int to);
  /// Copies a picture to the window's screen, with black bars beside it.
  static void ShowInWindow(GpuTexture& picture);
  /// Waits until the device has done everything.
  static void Finish();
  static Vector2Int GetTargetSize();
  /// The viewport reaches beyond the target, on which it is centred.
  static Matrix4 GetTargetToViewport();
  /// What the target holds when everything is done.
  static Pixels Read();
  /// Into memory, or into the buffer that is bound for it.
  static void ReadTo(void* pixels);

  /// Since the program began.
  static uint64_t GetDrawCallCount();
};

}  // namespace Engine
