/*
 * Sets up the log first, then the exception handler and the log's subscriber, and registers this
 * sequence to run before the first scene.
 */
#include "game/platform/lifecycle/EnterpriseInitializer.h"

#include "engine/device/Application.h"
#include "game/log/CvLog.h"
#include "game/platform/errors/CvLogSubscriber.h"
#include "game/platform/errors/ExceptionHandler.h"

namespace Corvane::Enterprise {

void EnterpriseInitializer::Init() {
  CvLog::Init();
  ExceptionHandler::Init();
  CvLogSubscriber::Init();
}

BEFORE_FIRST_SCENE(&EnterpriseInitializer::Init)

}  // namespace Corvane::Enterprise
