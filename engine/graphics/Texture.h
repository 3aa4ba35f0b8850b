#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <utility>

#include "engine/assets/Asset.h"
#include "engine/graphics/Pixels.h"
#include "engine/graphics/gl/GpuTexture.h"
#include "engine/math/Rect.h"
#include "engine/math/Vector.h"

namespace Engine {

/// Pixels to draw with. They go to the graphics device when they are first drawn, and again after a change.
class Texture : public Asset {
 public:
  Texture();
  ~Texture() override;
  static Ref<Texture> Create(Pixels pixels);
  /// The plain colour that is shown for a missing picture.
  static Ref<Texture> GetStandIn();

  int GetWidth() const { return GetSize().x; }
  int GetHeight() const { return GetSize().y; }
  virtual Vector2Int GetSize() const;

  /// Whether neighbouring pixels are blended when it is drawn larger or smaller.
  bool IsSmooth() const { return _isSmooth; }
  void SetIsSmooth(bool isSmooth) { _isSmooth = isSmooth; }
  /// Whether it stays smooth where it is drawn at less than half its size, as drawings of children are on dolls. That
  /// takes a third more memory, and some time after each change.
  bool HasSmallerLevels() const { return _hasSmallerLevels; }
  void SetHasSmallerLevels(bool hasSmallerLevels) { _hasSmallerLevels = hasSmallerLevels; }
  /// Whether it begins again beyond its edges; otherwise the edge goes on.
  bool Repeats() const { return _repeats; }
  void SetRepeats(bool repeats);

  PixelFormat GetFormat() const { return _pixels.Format; }
  const Pixels& GetPixels();
  /// To write into or to replace, before the next drawing.
  Pixels& ChangePixels();
  /// The bytes of some rows, to write into before the next drawing. Only what was asked for goes to the device again.
  std::span<uint8_t> ChangeRows(int first, int count);

  /// For the engine: the page on which the bake has put all of it that isn't empty, or none. It is drawn from there.
  Ref<Texture> GetPage() const { return _isChanged ? nullptr : _page; }
  /// That part, in this texture's pixels, and its bottom left in the page's.
  const Rect& GetPackedPart() const { return _packedPart; }
  Vector2 GetPlaceOnPage() const { return _placeOnPage; }

  /// For the engine: the copy on the device.
  virtual GpuTexture& GetOnDevice();
  /// For the engine: grows whenever somebody changes one of them, or one ends.
  static uint64_t CountChanges();
  /// For the engine: how it is looked up there.
  GpuSampling GetSampling() const { return {_isSmooth, _hasSmallerLevels, _repeats}; }

 protected:
  void Decode(std::string bytes) override;
  bool UseStandIn() override;
  void Discard() override;
  bool CanDecodeAgain() const override { return !_isChanged; }

  int _width = 0;
  int _height = 0;
  bool _isSmooth = true;
  bool _hasSmallerLevels = false;
  bool _repeats = false;

  std::unique_ptr<GpuTexture> _onDevice;

 private:
  void UsePixels();
  void Unpack(const std::function<void(int firstRow, int rowCount, const uint8_t* bytes)>& take);

  Ref<Texture> _page;
  Rect _packedPart;
  Vector2 _placeOnPage;

  std::string _packedPixels;  // until somebody wants to see into them
  Pixels _pixels;
  bool _isChanged = false;
  std::optional<std::pair<int, int>> _changedRows;  // the first and the end of those that the device hasn't got

  FIELDS(Asset, _width, _height, _isSmooth, _hasSmallerLevels, _repeats, _page, _packedPart, _placeOnPage)
};

}  // namespace Engine
