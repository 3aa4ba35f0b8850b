#pragma once

#include <optional>

#include "engine/graphics/Pixels.h"
#include "engine/math/Vector.h"

namespace Engine {

/// How a texture is looked up.
struct GpuSampling {
  bool IsSmooth = true;
  bool HasSmallerLevels = false;  // for drawing at less than half its size; they are made anew after each change
  bool Repeats = false;

  bool operator==(const GpuSampling&) const = default;
};

/// A picture on the graphics device, which can be drawn from and into.
class GpuTexture {
 public:
  /// Copies the pixels; without bytes the content is undefined.
  GpuTexture(Vector2Int size, PixelFormat format, const uint8_t* bytes);
  GpuTexture(const GpuTexture&) = delete;
  GpuTexture& operator=(const GpuTexture&) = delete;
  ~GpuTexture();

  Vector2Int GetSize() const { return _size; }
  PixelFormat GetFormat() const { return _format; }
  /// Another number after each change, and never that of another texture.
  uint64_t GetVersion() const { return _version; }
  void MarkChanged();
  /// The bytes are those of the rows, in its own format. Binds it, as making it does.
  void ReplaceRows(int first, int count, const uint8_t* bytes);
  /// Right after the texture is made of these bytes. Else the device makes the levels when they are first needed, which
  /// the software renderer learns anew for each kind of picture.
  void MakeSmallerLevels(const uint8_t* bytes);

  /// Empties a unit and makes it the one that sources are bound to. Making a texture binds it there too.
  static void ChooseUnit(int unit);
  void BindAsSource(const GpuSampling& sampling);
  /// With a stencil buffer only for whoever needs it: the software renderer draws much slower there.
  void BindAsTarget(bool withStencil = false);

  /// Frees what destroyed textures left behind. They don't do it themselves, as they may outlive the driver.
  static void FreeAbandoned();
  /// Bytes of all that there are, without their smaller levels.
  static size_t GetTotalSize() { return _totalSize; }

 private:
  void SetLevel(int level, Vector2Int size, const uint8_t* bytes);
  size_t GetByteCount() const { return size_t(_size.x) * _size.y * (_format == PixelFormat::Rgba ? 4 : 1); }

  static inline size_t _totalSize = 0;

  Vector2Int _size;
  PixelFormat _format;
  unsigned _texture = 0;
  unsigned _framebuffers[2] = {};  // without and with the stencil buffer; all are made when first needed
  unsigned _stencil = 0;
  uint64_t _version;
  uint64_t _versionOfLevels = 0;
  std::optional<GpuSampling> _sampling;
};

}  // namespace Engine
