/*
 * Loads FFmpeg's shared libraries at run time and fills a table of function pointers. Get does so
 * on its first call and hands out the same table afterwards; a failed attempt throws and is
 * repeated by the next call. Check and Free work through that table too.
 */
#include "engine/video/Ffmpeg.h"

#include <dlfcn.h>

#include <array>

#include "engine/core/Format.h"

namespace Engine {
namespace {

Ffmpeg OpenFfmpeg() {
  // The first brings the libraries of codecs and utilities along.
  const std::array libraries{dlopen("libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR), RTLD_LAZY),
                             dlopen("libswscale.so." AV_STRINGIFY(LIBSWSCALE_VERSION_MAJOR), RTLD_LAZY)};
  const auto find = [&](const char* name) {
    for (void* library : libraries) {
      if (void* function = library ? dlsym(library, name) : nullptr) return function;
    }
    throw VideoError(Format("FFmpeg's libraries are not installed, or lack {0}", name));
  };

  Ffmpeg ffmpeg;
#define FFMPEG_FIND(name) ffmpeg.name = reinterpret_cast<decltype(ffmpeg.name)>(find(#name));
  FFMPEG_FUNCTIONS(FFMPEG_FIND)
#undef FFMPEG_FIND
  ffmpeg.av_log_set_level(AV_LOG_QUIET);
  return ffmpeg;
}

}  // namespace

const Ffmpeg& Ffmpeg::Get() {
  static const Ffmpeg ffmpeg = OpenFfmpeg();
  return ffmpeg;
}

int Ffmpeg::Check(int result, const char* doing) {
  if (result >= 0) return result;

  char reason[AV_ERROR_MAX_STRING_SIZE] = "";
  Get().av_strerror(result, reason, sizeof reason);
  const std::string message = Format("Can't {0}: {1}", doing, std::string(reason));
  // No space, an exhausted quota and a file beyond the size limit all become the error that
  // callers can tell apart.
  if (result == AVERROR(ENOSPC) || result == AVERROR(EDQUOT) || result == AVERROR(EFBIG))
    throw VideoDiskFullError(message);
  throw VideoError(message);
}

void Ffmpeg::Free::operator()(AVFormatContext* file) const {
  // Only a file opened for reading has an iformat, and closing it frees everything. One being
  // written needs its output closed first, as freeing the context would leave it open.
  if (file->iformat) return Get().avformat_close_input(&file);
  Get().avio_closep(&file->pb);
  Get().avformat_free_context(file);
}

}  // namespace Engine
