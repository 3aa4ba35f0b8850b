/*
 * Copies a target's pixels into a buffer on the device and fetches them later, so that the
 * processor needn't wait. Start queues the copy with a fence behind it, IsFinished polls that
 * fence, and Take maps the buffer. Take also resets the size, so a second call returns an empty
 * picture.
 */
#include "engine/graphics/gl/GpuReadback.h"

#include <epoxy/gl.h>

#include "engine/graphics/gl/GpuPass.h"

namespace Engine {

GpuReadback::~GpuReadback() {
  ForgetFence();
  if (_buffer != 0) glDeleteBuffers(1, &_buffer);
}

void GpuReadback::Start() {
  ForgetFence();
  _size = GpuPass::GetTargetSize();
  if (_buffer == 0) glGenBuffers(1, &_buffer);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, _buffer);
  glBufferData(GL_PIXEL_PACK_BUFFER, GLsizeiptr(_size.x) * _size.y * 4, nullptr, GL_STREAM_READ);
  // With a pack buffer bound, null is an offset into it.
  GpuPass::ReadTo(nullptr);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
  _fence = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
}

bool GpuReadback::IsFinished() {
  // A timeout of 0 only polls. The flush sends the fence on its way, without which it might never
  // signal. A failed wait counts as finished, so that nobody polls forever.
  return !_fence || glClientWaitSync(static_cast<GLsync>(_fence), GL_SYNC_FLUSH_COMMANDS_BIT, 0) != GL_TIMEOUT_EXPIRED;
}

Pixels GpuReadback::Take() {
  ForgetFence();
  Pixels picture;
  const Vector2Int size = std::exchange(_size, {0, 0});
  const GLsizeiptr length = GLsizeiptr(size.x) * size.y * 4;
  if (length == 0) return picture;

  glBindBuffer(GL_PIXEL_PACK_BUFFER, _buffer);
  if (const auto* bytes = static_cast<uint8_t*>(glMapBufferRange(GL_PIXEL_PACK_BUFFER, 0, length, GL_MAP_READ_BIT))) {
    picture.Width = size.x;
    picture.Height = size.y;
    picture.Bytes.assign(bytes, bytes + length);
    glUnmapBuffer(GL_PIXEL_PACK_BUFFER);
  }
  glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
  return picture;
}

void GpuReadback::ForgetFence() {
  if (_fence) glDeleteSync(static_cast<GLsync>(std::exchange(_fence, nullptr)));
}

}  // namespace Engine
