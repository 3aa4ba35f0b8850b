#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Event.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// One caller's request for one downloadable file.
class IDownloadOperation {
 public:
  MEMBER_ENUM(Result, WaitingToStart, InProgress, Success, ConnectionError, ProtocolError, DataProcessingError,
              Aborted);

  virtual ~IDownloadOperation() = default;

  /// Runs the handler at once when the operation has finished.
  virtual Connection OnCompleted(Event<Result>::Handler handler) = 0;
  /// From 0 to 1.
  virtual float GetProgress() const = 0;
  virtual Result GetOperationResult() const = 0;
};

}  // namespace Corvane::Enterprise
