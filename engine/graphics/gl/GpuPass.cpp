#include "engine/graphics/gl/GpuPass.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/device/Window.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

uint64_t drawCallsSinceStart = 0;
Vector2Int targetSize{0};
int viewportShare = 1;  // how many targets lie side by side in the viewport

/// What crosses the viewport's edge is cut into triangles there, and the software renderer then takes long to draw
/// them and all that lies near. So the edge is where hardly anything reaches: a place is two or three screens wide.
int FindViewportShare(Vector2Int size) {
  static const int longest = [] {
    GLint sides[2];
    glGetIntegerv(GL_MAX_VIEWPORT_DIMS, sides);
    return std::min(sides[0], sides[1]);
  }();
  constexpr int Enough = 5;
  const int most = std::clamp(longest / std::max(size.x, size.y), 1, Enough);
  return most - (most + 1) % 2;  // an odd number, so that the target lies in the middle by whole pixels
}

/// The one vertex buffer and the one index buffer stay bound for good.
bool BindVertexBuffers() {
  GLuint buffers[2];
  glGenBuffers(2, buffers);
  glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);

  GLuint location = 0;
  const auto describe = [&](int floats, size_t offset) {
    glEnableVertexAttribArray(location);
    glVertexAttribPointer(location++, floats, GL_FLOAT, false, sizeof(GpuVertex), reinterpret_cast<void*>(offset));
  };
  describe(2, offsetof(GpuVertex, World));
  describe(2, offsetof(GpuVertex, Uv));
  describe(2, offsetof(GpuVertex, SecondUv));
  describe(4, offsetof(GpuVertex, Tint));
  describe(1, offsetof(GpuVertex, SecondShare));
  describe(1, offsetof(GpuVertex, Across));
  describe(1, offsetof(GpuVertex, Colors.Share));
  for (size_t color = 0; color < 4; ++color) {
    const size_t offset = offsetof(GpuVertex, Colors.Colors) + color * sizeof(uint32_t);
    glEnableVertexAttribArray(location);
    glVertexAttribPointer(location++, 4, GL_UNSIGNED_BYTE, true, sizeof(GpuVertex), reinterpret_cast<void*>(offset));
  }
  return true;
}

void UseBlendMode(BlendMode blend) {
  if (blend == BlendMode::Replace) return glDisable(GL_BLEND);

  glEnable(GL_BLEND);
  switch (blend) {
    case BlendMode::Add:
      return glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
    case BlendMode::Multiply:
      return glBlendFuncSeparate(GL_DST_COLOR, GL_ONE_MINUS_SRC_ALPHA, GL_ZERO, GL_ONE);
    case BlendMode::Erase:
      return glBlendFunc(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA);
    case BlendMode::Invisible:
      return glBlendFunc(GL_ZERO, GL_ONE);
    default:
      return glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  }
}

void UseStencil(const StencilUse& stencil) {
  if (stencil.IsIdle()) return glDisable(GL_STENCIL_TEST);

  // The comparisons are numbered in OpenGL's order.
  const int comparison = static_cast<int>(stencil.Comparison) - static_cast<int>(StencilComparison::Never);
  glEnable(GL_STENCIL_TEST);
  glStencilFunc(GL_NEVER + comparison, stencil.Reference, 0xFF);
  switch (stencil.Change) {
    case StencilChange::Raise:
      return glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
    case StencilChange::Lower:
      return glStencilOp(GL_KEEP, GL_KEEP, GL_DECR);
    default:
      return glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
  }
}

}  // namespace

bool GpuPass::IsSoftware() {
  Window::RequireContext();
  static const bool isSoftware =
      std::string_view(reinterpret_cast<const char*>(glGetString(GL_RENDERER))).starts_with("llvmpipe");
  return isSoftware;
}

void GpuPass::Begin(GpuTexture& target, bool withStencil) {
  BeginReading(target);
  if (withStencil) target.BindAsTarget(true);
  target.MarkChanged();
}

void GpuPass::BeginReading(GpuTexture& target) {
  Window::RequireContext();
  GpuTexture::FreeAbandoned();

  target.BindAsTarget();
  targetSize = target.GetSize();
  viewportShare = FindViewportShare(targetSize);
  const Vector2Int corner = -(viewportShare / 2) * targetSize, size = viewportShare * targetSize;
  glViewport(corner.x, corner.y, size.x, size.y);
  LimitTo({{0, 0}, targetSize});
}

void GpuPass::LimitTo(const PixelRect& area) {
  glEnable(GL_SCISSOR_TEST);
  glScissor(area.Min.x, area.Min.y, area.Max.x - area.Min.x, area.Max.y - area.Min.y);
}

void GpuPass::ClearColor(Color color) {
  glClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
  glClear(GL_COLOR_BUFFER_BIT);
}

void GpuPass::ClearStencil() { glClear(GL_STENCIL_BUFFER_BIT); }

void GpuPass::Upload(std::span<const GpuVertex> vertices, std::span<const uint32_t> indices) {
  [[maybe_unused]] static const bool areBuffersBound = BindVertexBuffers();

  glBufferData(GL_ARRAY_BUFFER, vertices.size_bytes(), vertices.data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, indices.size_bytes(), indices.data(), GL_STREAM_DRAW);
}

void GpuPass::UseModes(BlendMode blend, const StencilUse& stencil) {
  UseBlendMode(blend);
  UseStencil(stencil);
}

void GpuPass::Draw(size_t firstIndex, size_t indexCount) {
  // Of more at once the software renderer takes 341 triangles, an odd number. Then it finds no rectangles among them,
  // and their edges come out otherwise than where fewer are drawn.
  constexpr size_t Most = 1020;
  ++drawCallsSinceStart;
  for (const size_t end = firstIndex + indexCount; firstIndex < end; firstIndex += Most) {
    glDrawElements(GL_TRIANGLES, std::min(Most, end - firstIndex), GL_UNSIGNED_INT,
                   reinterpret_cast<void*>(firstIndex * sizeof(uint32_t)));
  }
}

void GpuPass::Copy(GpuTexture& from, const PixelRect& part, Vector2Int to) {
  GLint target = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
  glDisable(GL_SCISSOR_TEST);
  from.BindAsTarget();
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
  const Vector2Int end = to + part.Max - part.Min;
  glBlitFramebuffer(part.Min.x, part.Min.y, part.Max.x, part.Max.y, to.x, to.y, end.x, end.y, GL_COLOR_BUFFER_BIT,
                    GL_NEAREST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, target);
  glEnable(GL_SCISSOR_TEST);
}

void GpuPass::ShowInWindow(GpuTexture& picture) {
  const Vector2Int corner = Window::GetBars(), size = picture.GetSize();
  BeginReading(picture);
  glDisable(GL_SCISSOR_TEST);  // which also cuts copies
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glClearColor(0, 0, 0, 1);
  if (corner != Vector2Int(0)) glClear(GL_COLOR_BUFFER_BIT);
  glBlitFramebuffer(0, 0, size.x, size.y, corner.x, corner.y, corner.x + size.x, corner.y + size.y, GL_COLOR_BUFFER_BIT,
                    GL_NEAREST);
}

void GpuPass::Finish() { glFinish(); }

Vector2Int GpuPass::GetTargetSize() { return targetSize; }

Matrix4 GpuPass::GetTargetToViewport() {
  return MakeTransform({}, Quaternion(1, 0, 0, 0), {Vector2(1.0f / viewportShare), 1});
}

Pixels GpuPass::Read() {
  Pixels pixels(GetTargetSize().x, GetTargetSize().y);
  ReadTo(pixels.Bytes.data());
  return pixels;
}

void GpuPass::ReadTo(void* pixels) {
  glReadPixels(0, 0, targetSize.x, targetSize.y, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

uint64_t GpuPass::GetDrawCallCount() { return drawCallsSinceStart; }

}  // namespace Engine
