/*
 * Copies the screen's target into a buffer on the device and hands out its pixels later. Copy
 * queues the transfer, and Take maps the buffer, which waits if the device isn't done yet. Take
 * resets the size, so it returns an empty picture until the next Copy. The constructor and
 * destructor keep count of the living readers.
 */
#include "engine/graphics/ScreenReader.h"

#include <epoxy/gl.h>

#include "engine/device/Window.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/gl/GpuPass.h"

namespace Engine {

ScreenReader::ScreenReader() { ++_count; }

ScreenReader::~ScreenReader() {
  --_count;
  if (_buffer != 0) glDeleteBuffers(1, &_buffer);
}

void ScreenReader::Copy() {
  GpuPass::Begin(Screen::GetTarget());
  _size = Window::GetSize();
  if (_buffer == 0) glGenBuffers(1, &_buffer);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, _buffer);
  // New storage for each copy also fits the buffer to a window that has changed its size.
  glBufferData(GL_PIXEL_PACK_BUFFER, GLsizeiptr(_size.x) * _size.y * 4, nullptr, GL_STREAM_READ);
  GpuPass::ReadTo(nullptr);
  glBindBuffer(GL_PIXEL_PACK_BUFFER, 0);
}

Pixels ScreenReader::Take() {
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

}  // namespace Engine
