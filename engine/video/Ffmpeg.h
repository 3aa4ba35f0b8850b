#pragma once

// For this room alone.

#include <memory>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

#include "engine/video/VideoError.h"

// clang-format off
#define FFMPEG_FUNCTIONS(X)                                                                                           \
  X(av_dict_free) X(av_dict_set) X(av_find_best_stream) X(av_frame_alloc) X(av_frame_free) X(av_frame_get_buffer)     \
  X(av_frame_make_writable) X(av_channel_layout_default) X(av_interleaved_write_frame) X(av_log_set_level)            \
  X(av_packet_alloc) X(av_packet_free) X(av_packet_rescale_ts) X(av_packet_unref) X(av_read_frame) X(av_seek_frame)   \
  X(av_strerror) X(av_write_trailer) X(avcodec_alloc_context3) X(avcodec_find_encoder) X(avcodec_flush_buffers)       \
  X(avcodec_free_context) X(avcodec_open2) X(avcodec_parameters_from_context) X(avcodec_parameters_to_context)        \
  X(avcodec_receive_frame) X(avcodec_receive_packet) X(avcodec_send_frame) X(avcodec_send_packet)                     \
  X(avformat_alloc_output_context2) X(avformat_close_input) X(avformat_find_stream_info) X(avformat_free_context)     \
  X(avformat_new_stream) X(avformat_open_input) X(avformat_write_header) X(avio_closep) X(avio_open)                  \
  X(sws_freeContext) X(sws_getCachedContext) X(sws_scale)
// clang-format on

namespace Engine {

/// FFmpeg's functions. They bring a hundred libraries with them, which would slow every start, so these are opened when
/// the first video is.
struct Ffmpeg {
#define FFMPEG_MEMBER(name) decltype(&::name) name = nullptr;
  FFMPEG_FUNCTIONS(FFMPEG_MEMBER)
#undef FFMPEG_MEMBER

  /// On any thread. Throws VideoError where they aren't installed.
  static const Ffmpeg& Get();
  /// Passes a result on, or throws when it is one of FFmpeg's errors.
  static int Check(int result, const char* doing);

  struct Free {
    void operator()(AVCodecContext* codec) const { Get().avcodec_free_context(&codec); }
    void operator()(AVFrame* frame) const { Get().av_frame_free(&frame); }
    void operator()(AVPacket* packet) const { Get().av_packet_free(&packet); }
    void operator()(SwsContext* scaler) const { Get().sws_freeContext(scaler); }
    void operator()(AVFormatContext* file) const;
  };
  template <class T>
  using Owned = std::unique_ptr<T, Free>;
};

}  // namespace Engine
