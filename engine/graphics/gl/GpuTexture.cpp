#include "engine/graphics/gl/GpuTexture.h"

#include <epoxy/gl.h>

#include <utility>
#include <vector>

#include "engine/device/Window.h"

namespace Engine {
namespace {

struct AbandonedTexture {
  GLuint Texture;
  GLuint Framebuffer;
  GLuint Stencil;
};

/// Never destroyed: textures that statics hold end after it would.
std::vector<AbandonedTexture>& GetAbandonedTextures() {
  static auto* abandoned = new std::vector<AbandonedTexture>;
  return *abandoned;
}

}  // namespace

GpuTexture::GpuTexture(Vector2Int size, PixelFormat format, const uint8_t* bytes) : _size(size), _format(format) {
  Window::RequireContext();
  FreeAbandoned();
  MarkChanged();
  _totalSize += GetByteCount();

  glGenTextures(1, &_texture);
  glBindTexture(GL_TEXTURE_2D, _texture);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (format == PixelFormat::Rgba) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, size.x, size.y, 0, GL_RGBA, GL_UNSIGNED_BYTE, bytes);
    return;
  }

  glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, size.x, size.y, 0, GL_RED, GL_UNSIGNED_BYTE, bytes);
  for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) {
    glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
  }
}

GpuTexture::~GpuTexture() {
  _totalSize -= GetByteCount();
  GetAbandonedTextures().push_back({_texture, _framebuffer, _stencil});
}

void GpuTexture::MarkChanged() {
  static uint64_t latest = 0;
  _version = ++latest;
}

void GpuTexture::ReplaceRows(int first, int count, const uint8_t* bytes) {
  const GLenum channels = _format == PixelFormat::Rgba ? GL_RGBA : GL_RED;
  MarkChanged();
  glBindTexture(GL_TEXTURE_2D, _texture);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, _size.x, count, channels, GL_UNSIGNED_BYTE, bytes);
}

void GpuTexture::MakeSmallerLevels(const uint8_t* bytes) {
  const int channels = _format == PixelFormat::Rgba ? 4 : 1;
  std::vector<uint8_t> larger, smaller;
  Vector2Int size = _size;
  for (int level = 1; size.x > 1 || size.y > 1; ++level) {
    const Vector2Int half = glm::max(size / 2, 1);
    smaller.resize(size_t(half.x) * half.y * channels);
    uint8_t* to = smaller.data();
    for (int y = 0; y < half.y; ++y) {
      const uint8_t* row = bytes + size_t(y) * 2 * size.x * channels;
      const uint8_t* nextRow = row + (size.y > 1 ? size.x * channels : 0);
      for (int x = 0; x < half.x * channels; ++x) {
        const int left = x / channels * 2 * channels + x % channels, right = left + (size.x > 1 ? channels : 0);
        *to++ = static_cast<uint8_t>((row[left] + row[right] + nextRow[left] + nextRow[right] + 2) / 4);
      }
    }
    std::swap(larger, smaller);
    bytes = larger.data();
    size = half;
    const bool isRgba = channels == 4;
    glTexImage2D(GL_TEXTURE_2D, level, isRgba ? GL_RGBA8 : GL_R8, size.x, size.y, 0, isRgba ? GL_RGBA : GL_RED,
                 GL_UNSIGNED_BYTE, bytes);
  }
  _versionOfLevels = _version;
}

void GpuTexture::ChooseUnit(int unit) {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, 0);
}

void GpuTexture::BindAsSource(const GpuSampling& sampling) {
  glBindTexture(GL_TEXTURE_2D, _texture);
  if (sampling.HasSmallerLevels && std::exchange(_versionOfLevels, _version) != _version) {
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  if (std::exchange(_sampling, sampling) == sampling) return;

  const GLenum filter = sampling.IsSmooth ? GL_LINEAR : GL_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, sampling.HasSmallerLevels ? GL_LINEAR_MIPMAP_LINEAR : filter);
  for (GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) {
    glTexParameteri(GL_TEXTURE_2D, axis, sampling.Repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE);
  }
}

void GpuTexture::BindAsTarget() {
  if (_framebuffer) {
    glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
    return;
  }

  glGenRenderbuffers(1, &_stencil);
  glBindRenderbuffer(GL_RENDERBUFFER, _stencil);
  glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, _size.x, _size.y);

  glGenFramebuffers(1, &_framebuffer);
  glBindFramebuffer(GL_FRAMEBUFFER, _framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _texture, 0);
  glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _stencil);
}

void GpuTexture::FreeAbandoned() {
  for (const AbandonedTexture& abandoned : GetAbandonedTextures()) {
    glDeleteFramebuffers(1, &abandoned.Framebuffer);
    glDeleteRenderbuffers(1, &abandoned.Stencil);
    glDeleteTextures(1, &abandoned.Texture);
  }
  GetAbandonedTextures().clear();
}

}  // namespace Engine
