#include "engine/graphics/Texture.h"

#include <cstring>

#include "engine/graphics/gl/GpuTexture.h"

namespace Engine {
namespace {

Pixels MakeStandInPixels() { return Pixels::Filled(1, 1, Color::FromBytes(0xC9, 0xB6, 0xF2)); }

}  // namespace

Texture::Texture() = default;

Texture::~Texture() = default;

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

const Pixels& Texture::GetPixels() {
  UseData();
  return _pixels;
}

Pixels& Texture::ChangePixels() {
  UseData();
  _isChanged = true;
  _onDevice.reset();
  return _pixels;
}

GpuTexture& Texture::GetOnDevice() {
  UseData();
  if (_onDevice) return *_onDevice;

  const Pixels nothing(1, 1);
  const Pixels& pixels = _pixels.Bytes.empty() ? nothing : _pixels;
  _onDevice = std::make_unique<GpuTexture>(Vector2Int(pixels.Width, pixels.Height), pixels.Format, pixels.Bytes.data());
  return *_onDevice;
}

void Texture::Decode(std::string bytes) {
  if (_width <= 0 || _height <= 0 || bytes.size() != 4 * static_cast<size_t>(_width) * _height) {
    throw ArgumentError("The pixels don't fit the picture's size");
  }

  _pixels = Pixels(_width, _height);
  std::memcpy(_pixels.Bytes.data(), bytes.data(), bytes.size());
}

bool Texture::UseStandIn() {
  _pixels = MakeStandInPixels();
  return true;
}

void Texture::Discard() {
  _pixels = {};
  _onDevice.reset();
}

REGISTER(Texture)

}  // namespace Engine
