#include "engine/graphics/Texture.h"

#include <algorithm>
#include <climits>
#include <cstring>

#include "engine/graphics/PackedPixels.h"

namespace Engine {
namespace {

/// Of pixels that may still get another size.
constexpr std::pair<int, int> AllRows{0, INT_MAX};

uint64_t textureChanges = 0;

Pixels MakeStandInPixels() { return Pixels::Filled(1, 1, Color::FromBytes(0xC9, 0xB6, 0xF2)); }

}  // namespace

Texture::Texture() = default;

Texture::~Texture() { ++textureChanges; }

uint64_t Texture::CountChanges() { return textureChanges; }

Ref<Texture> Texture::Create(Pixels pixels) {
  Ref<Texture> texture = MakeAsset<Texture>();
  texture->_pixels = std::move(pixels);
  return texture;
}

Ref<Texture> Texture::GetStandIn() {
  static Ref<Texture> standIn;
  if (!standIn) standIn = Create(MakeStandInPixels());
  return standIn;
}

Vector2Int Texture::GetSize() const {
  return _pixels.Bytes.empty() ? Vector2Int(_width, _height) : Vector2Int(_pixels.Width, _pixels.Height);
}

void Texture::SetRepeats(bool repeats) {
  _repeats = repeats;
  ++textureChanges;
}

const Pixels& Texture::GetPixels() {
  UsePixels();
  return _pixels;
}

Pixels& Texture::ChangePixels() {
  UsePixels();
  _isChanged = true;
  ++textureChanges;
  _changedRows = AllRows;
  return _pixels;
}

std::span<uint8_t> Texture::ChangeRows(int first, int count) {
  UsePixels();
  if (first < 0 || count < 0 || count > _pixels.Height - first)
    throw OutOfRangeError("The rows lie outside the picture");

  _isChanged = true;
  ++textureChanges;
  const auto [firstSoFar, endSoFar] = _changedRows.value_or(std::pair(first, first));
  _changedRows = {std::min(firstSoFar, first), std::max(endSoFar, first + count)};
  const size_t rowSize = _pixels.Width * _pixels.GetBytesPerPixel();
  return std::span(_pixels.Bytes).subspan(first * rowSize, count * rowSize);
}

GpuTexture& Texture::GetOnDevice() {
  if (!_page) UseData();
  if (!_onDevice && !_packedPixels.empty()) {
    _onDevice = std::make_unique<GpuTexture>(GetSize(), PixelFormat::Rgba, nullptr);
    Unpack([&](int first, int count, const uint8_t* bytes) { _onDevice->ReplaceRows(first, count, bytes); });
  }
  if (_packedPixels.empty()) UsePixels();

  const auto rows = std::exchange(_changedRows, std::nullopt);
  if (_onDevice && rows) {
    const Vector2Int size(_pixels.Width, _pixels.Height);
    const size_t firstByte = size_t(rows->first) * size.x * _pixels.GetBytesPerPixel();
    if (_onDevice->GetSize() == size && _onDevice->GetFormat() == _pixels.Format) {
      _onDevice->ReplaceRows(rows->first, std::min(rows->second, size.y) - rows->first,
                             _pixels.Bytes.data() + firstByte);
    } else {
      _onDevice.reset();
    }
  }
  if (_onDevice) return *_onDevice;

  const Pixels nothing(1, 1);
  const Pixels& pixels = _pixels.Bytes.empty() ? nothing : _pixels;
  _onDevice = std::make_unique<GpuTexture>(Vector2Int(pixels.Width, pixels.Height), pixels.Format, pixels.Bytes.data());
  if (_hasSmallerLevels) _onDevice->MakeSmallerLevels(pixels.Bytes.data());
  return *_onDevice;
}

void Texture::UsePixels() {
  if (!_page) {
    UseData();
    if (_packedPixels.empty()) return;
    _pixels = Pixels(_width, _height);
    const size_t rowSize = size_t(_width) * 4;
    Unpack([&](int first, int count, const uint8_t* bytes) {
      std::memcpy(&_pixels.Bytes[first * rowSize], bytes, count * rowSize);
    });
    _packedPixels = {};
    return;
  }
  if (!_pixels.Bytes.empty()) return;

  const Pixels& page = _page->GetPixels();
  const Vector2Int from(_placeOnPage), to(_packedPart.GetMin()), size(_packedPart.GetSize());
  _pixels = Pixels(_width, _height);
  if (from.x + size.x > page.Width || from.y + size.y > page.Height) return;  // the page is a stand-in
  for (int row = 0; row < size.y; ++row) {
    std::memcpy(&_pixels.Bytes[4 * ((to.y + row) * _width + to.x)],
                &page.Bytes[4 * ((from.y + row) * page.Width + from.x)], 4 * size.x);
  }
}

void Texture::Unpack(const std::function<void(int, int, const uint8_t*)>& take) try {
  PackedPixels::Unpack(_packedPixels, _width, _height, take);
} catch (const ArgumentError& error) {
  ReportDamage(error.what());
  UseStandIn();
}

void Texture::Decode(std::string bytes) {
  if (_width <= 0 || _height <= 0 || !PackedPixels::IsPacked(bytes)) {
    throw ArgumentError("The pixels don't fit the picture's size");
  }
  _packedPixels = std::move(bytes);
}

bool Texture::UseStandIn() {
  Discard();
  _pixels = MakeStandInPixels();
  return true;
}

void Texture::Discard() {
  ++textureChanges;
  _packedPixels = {};
  _pixels = {};
  _onDevice.reset();
}

REGISTER(Texture)

}  // namespace Engine
