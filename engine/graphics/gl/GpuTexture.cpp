/*
 * Holds pictures on the device, uploads their pixels and binds them for drawing from or into.
 * Destroying a texture only puts its OpenGL names on a list, which the next constructor or a call
 * to FreeAbandoned empties. Each change takes a new version, and BindAsSource compares it with
 * that of the smaller levels to see whether they are out of date.
 */
#include "engine/graphics/gl/GpuTexture.h"

#include <epoxy/gl.h>

#include <cstring>
#include <span>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/device/Window.h"
#include "engine/graphics/gl/GpuPass.h"

namespace Engine {
namespace {

// A framebuffer or stencil that was never made stays 0 here, which OpenGL ignores when deleting.
struct AbandonedTexture {
  GLuint Texture;
  GLuint Framebuffers[2];
  GLuint Stencil;
};

/// Never destroyed: textures that statics hold end after it would.
std::vector<AbandonedTexture>& GetAbandonedTextures() {
  static auto* abandoned = new std::vector<AbandonedTexture>;
  return *abandoned;
}

/// The software renderer has a way to draw plain pictures in half the time, but only from and into pixels that begin
/// with blue.
bool BeginsWithBlue() {
  // The driver is asked on the first call only, so a context must be current by then.
  static const bool isWorthIt = GpuPass::IsSoftware() && epoxy_has_gl_extension("GL_EXT_texture_format_BGRA8888");
  return isWorthIt;
}

/// Several at a time, as a place brings a hundred megabytes.
[[gnu::optimize("O3")]] void SwapRedAndBlue(const uint8_t* bytes, std::span<uint32_t> swapped) {
  for (size_t number = 0; number < swapped.size(); ++number) {
    uint32_t pixel;
    std::memcpy(&pixel, bytes + 4 * number, 4);
    // Green and alpha stay in place while the outer two swap: the bytes 11 22 33 44 are read as
    // 0x44332211, become 0x44112233 and are stored as 33 22 11 44.
    swapped[number] = (pixel & 0xFF00FF00) | (pixel >> 16 & 0xFF) | (pixel & 0xFF) << 16;
  }
}

/// The bytes of so many pixels as the device wants them, until the next call.
const uint8_t* PutInOrder(const uint8_t* bytes, size_t pixelCount) {
  // Null has to pass through, as it asks for storage without content.
  if (!bytes || !BeginsWithBlue()) return bytes;

  static std::vector<uint32_t> ordered;
  ordered.resize(pixelCount);
  SwapRedAndBlue(bytes, ordered);
  return reinterpret_cast<const uint8_t*>(ordered.data());
}

}  // namespace

GpuTexture::GpuTexture(Vector2Int size, PixelFormat format, const uint8_t* bytes) : _size(size), _format(format) {
  Window::RequireContext();
  // Must follow RequireContext, as deleting needs a context.
  FreeAbandoned();
  MarkChanged();
  _totalSize += GetByteCount();

  glGenTextures(1, &_texture);
  glBindTexture(GL_TEXTURE_2D, _texture);
  // Rows of one-byte pixels may have any length, while the default expects each to start at a
  // multiple of four. ReplaceRows relies on this too.
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  SetLevel(0, size, bytes);
  if (format == PixelFormat::Rgba) return;

  // Lookups of a one-channel picture give its value in all four channels, like white multiplied by
  // that opacity.
  for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) {
    glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
  }
}

void GpuTexture::SetLevel(int level, Vector2Int size, const uint8_t* bytes) {
  if (_format != PixelFormat::Rgba) {
    return glTexImage2D(GL_TEXTURE_2D, level, GL_R8, size.x, size.y, 0, GL_RED, GL_UNSIGNED_BYTE, bytes);
  }
  const GLenum order = BeginsWithBlue() ? GL_BGRA_EXT : GL_RGBA;
  glTexImage2D(GL_TEXTURE_2D, level, BeginsWithBlue() ? GL_BGRA_EXT : GL_RGBA8, size.x, size.y, 0, order,
               GL_UNSIGNED_BYTE, PutInOrder(bytes, size_t(size.x) * size.y));
}

GpuTexture::~GpuTexture() {
  _totalSize -= GetByteCount();
  GetAbandonedTextures().push_back({_texture, {_framebuffers[0], _framebuffers[1]}, _stencil});
}

void GpuTexture::MarkChanged() {
  // All textures share this counter. It hands out 1 first, so a _versionOfLevels of 0 means that
  // no levels were made.
  static uint64_t latest = 0;
  _version = ++latest;
}

void GpuTexture::ReplaceRows(int first, int count, const uint8_t* bytes) {
  GLenum channels = GL_RED;
  if (_format == PixelFormat::Rgba) {
    channels = BeginsWithBlue() ? GL_BGRA_EXT : GL_RGBA;
    bytes = PutInOrder(bytes, size_t(_size.x) * count);
  }
  MarkChanged();
  glBindTexture(GL_TEXTURE_2D, _texture);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, _size.x, count, channels, GL_UNSIGNED_BYTE, bytes);
}

// Averages blocks of two by two pixels, level by level, down to a single pixel. SetLevel writes to
// whichever texture is bound, so this one must still be.
void GpuTexture::MakeSmallerLevels(const uint8_t* bytes) {
  const int channels = _format == PixelFormat::Rgba ? 4 : 1;
  std::vector<uint8_t> larger, smaller;
  Vector2Int size = _size;
  for (int level = 1; size.x > 1 || size.y > 1; ++level) {
    // A side of 5 becomes 2, then 1, and stays there while the other side shrinks. The last row or
    // column of an odd side is left out.
    const Vector2Int half = glm::max(size / 2, 1);
    smaller.resize(size_t(half.x) * half.y * channels);
    uint8_t* to = smaller.data();
    for (int y = 0; y < half.y; ++y) {
      const uint8_t* row = bytes + size_t(y) * 2 * size.x * channels;
      // In a picture one pixel high the row stands in for its missing neighbour, so the sum still
      // has four parts.
      const uint8_t* nextRow = row + (size.y > 1 ? size.x * channels : 0);
      for (int x = 0; x < half.x * channels; ++x) {
        // With four channels, x = 6 is the third channel of the second small pixel. It reads bytes
        // 10 and 14, the same channel of pixels 2 and 3.
        const int left = x / channels * 2 * channels + x % channels, right = left + (size.x > 1 ? channels : 0);
        *to++ = static_cast<uint8_t>((row[left] + row[right] + nextRow[left] + nextRow[right] + 2) / 4);
      }
    }
    // `bytes` must point into `larger` from here on, because the next round overwrites `smaller`.
    std::swap(larger, smaller);
    bytes = larger.data();
    size = half;
    SetLevel(level, size, bytes);
  }
  // Keeps BindAsSource from having the device make the levels again.
  _versionOfLevels = _version;
}

void GpuTexture::ChooseUnit(int unit) {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, 0);
}

void GpuTexture::BindAsSource(const GpuSampling& sampling) {
  glBindTexture(GL_TEXTURE_2D, _texture);
  // The exchange runs only when levels are wanted, so a texture drawn without them stays marked as
  // out of date.
  if (sampling.HasSmallerLevels && std::exchange(_versionOfLevels, _version) != _version) {
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  // The texture itself remembers these settings. `_sampling` is empty at first, so the first call
  // sets them all.
  if (std::exchange(_sampling, sampling) == sampling) return;

  const GLenum filter = sampling.IsSmooth ? GL_LINEAR : GL_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, sampling.HasSmallerLevels ? GL_LINEAR_MIPMAP_LINEAR : filter);
  for (GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D, axis, sampling.Repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
  }
}

void GpuTexture::BindAsTarget(bool withStencil) {
  // The flag serves as the index: 0 without a stencil buffer, 1 with one. Both framebuffers draw
  // into the same texture.
  unsigned& framebuffer = _framebuffers[withStencil];
  if (framebuffer) {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    return;
  }

  glGenFramebuffers(1, &framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture, 0);
  if (!withStencil) return;

  glGenRenderbuffers(1, &_stencil);
  glBindRenderbuffer(GL_RENDERBUFFER, _stencil);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, _size.x, _size.y);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _stencil);
}

void GpuTexture::FreeAbandoned() {
  for (const AbandonedTexture& abandoned : GetAbandonedTextures()) {
    glDeleteFramebuffers(2, abandoned.Framebuffers);
    glDeleteRenderbuffers(1, &abandoned.Stencil);
    glDeleteTextures(1, &abandoned.Texture);
  }
  GetAbandonedTextures().clear();
}

}  // namespace Engine
