/*
 * Turns Pixels into PNG files and back through libpng's simplified interface. A PNG keeps its
 * colours apart from the opacity, so EncodePng divides before it writes and DecodePng multiplies
 * after it reads. The plain pair leaves out that step, which rounds and so loses bits. Both
 * readers go through ReadPng, and both writers end in EncodePlainPng.
 */
#include "engine/graphics/Png.h"

#include <png.h>

#include <algorithm>
#include <memory>
#include <optional>

#include "engine/core/Errors.h"

namespace Engine {
namespace {

constexpr png_uint_32 LargestPngSide = 8192;

/// A negative distance between rows tells the library that the bottom row comes first.
png_int_32 GetBottomUpStride(const Pixels& pixels) { return -pixels.Width * pixels.GetBytesPerPixel(); }

void DivideByAlpha(std::vector<uint8_t>& rgba) {
  for (uint8_t *pixel = rgba.data(), *end = pixel + rgba.size(); pixel != end; pixel += 4) {
    // An alpha of 255 would change nothing, and 0 can't be divided by.
    if (pixel[3] == 255 || pixel[3] == 0) continue;
    for (int channel = 0; channel < 3; ++channel) {
      // Half the alpha is added to round to the nearest: 64 with alpha 128 becomes (64 * 255 + 64)
      // / 128 = 128. The bound catches a colour byte above its alpha, which would come out over
      // 255.
      pixel[channel] = std::min(255, (pixel[channel] * 255 + pixel[3] / 2) / pixel[3]);
    }
  }
}

Pixels ReadPng(std::string_view bytes, std::optional<std::pair<int, int>> size) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  const auto damaged = [&] { return ArgumentError(std::string("The picture is damaged: ") + image.message); };
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) throw damaged();

  // Only the header has been read so far, so this comes before Pixels takes memory for the
  // picture. Whoever leaves without finishing the read has to free the image.
  if (image.width > LargestPngSide || image.height > LargestPngSide) {
    png_image_free(&image);
    throw ArgumentError("The picture is too large");
  }
  if (size && *size != std::pair<int, int>(image.width, image.height)) {
    png_image_free(&image);
    throw ArgumentError("The picture has another size");
  }

  // Set between beginning and finishing the read, this makes the library convert to the four bytes
  // a pixel that the buffer is sized for.
  image.format = PNG_FORMAT_RGBA;
  Pixels pixels(static_cast<int>(image.width), static_cast<int>(image.height));
  if (!png_image_finish_read(&image, nullptr, pixels.Bytes.data(), GetBottomUpStride(pixels), nullptr)) throw damaged();
  return pixels;
}

}  // namespace

void MultiplyByAlpha(std::span<uint8_t> rgba) {
  for (uint8_t *pixel = rgba.data(), *end = pixel + rgba.size(); pixel != end; pixel += 4) {
    if (pixel[3] == 255) continue;
    // Rounds to the nearest: 128 with alpha 128 becomes (16384 + 127) / 255 = 64.
    for (int channel = 0; channel < 3; ++channel) pixel[channel] = (pixel[channel] * pixel[3] + 127) / 255;
  }
}

std::string EncodePng(Pixels pixels) {
  if (pixels.Format == PixelFormat::Rgba) DivideByAlpha(pixels.Bytes);
  return EncodePlainPng(pixels);
}

std::string EncodePlainPng(const Pixels& pixels) {
  if (pixels.Bytes.empty()) throw ArgumentError("A picture without pixels can't be written");

  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = pixels.Width;
  image.height = pixels.Height;
  image.format = pixels.Format == PixelFormat::Rgba ? PNG_FORMAT_RGBA : PNG_FORMAT_GRAY;
  image.flags = PNG_IMAGE_FLAG_FAST;

  // Room for the worst case, of which little is ever touched.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  const auto file = std::make_unique_for_overwrite<char[]>(size);
  // The size goes in as the room there is and comes back as the length of the file.
  if (!png_image_write_to_memory(&image, file.get(), &size, false, pixels.Bytes.data(), GetBottomUpStride(pixels),
                                 nullptr)) {
    throw ArgumentError(std::string("The picture can't be written: ") + image.message);
  }
  return {file.get(), size};
}

Pixels DecodePng(std::string_view bytes) {
  Pixels pixels = ReadPng(bytes, std::nullopt);
  MultiplyByAlpha(pixels.Bytes);
  return pixels;
}

Pixels DecodePlainPng(std::string_view bytes, int width, int height) { return ReadPng(bytes, {{width, height}}); }

List<uint8_t> ToBytes(std::string_view file) { return List<uint8_t>(std::vector<uint8_t>(file.begin(), file.end())); }

std::string ToFile(const List<uint8_t>& bytes) { return {bytes.Items().begin(), bytes.Items().end()}; }

}  // namespace Engine
