/*
 * Declares the errors of the video code; a full disk is a VideoError too.
 */
#pragma once

#include "engine/core/Errors.h"

namespace Engine {

ERROR_KIND(VideoError, Error, "A video can't be read or written");
ERROR_KIND(VideoDiskFullError, VideoError, "There is no room for the video");

}  // namespace Engine
