#pragma once

#include <string_view>

#include "engine/core/List.h"
#include "engine/core/Shared.h"
#include "engine/core/Text.h"
#include "game/platform/assets/IDownloadOperation.h"

namespace Corvane::Enterprise {

/// How a caller's downloads stand. The caller reads the fields once a frame until `_done`.
class DownloadTracker {
 public:
  /// An empty message means success; the first failure is kept.
  void CompleteOne(std::string_view errorMessage);
  void UpdateProgress();
  /// Opens the tracker again when it was done.
  void Add(Shared<IDownloadOperation> operation);

  float _progress = 0;  // 0 to 1
  bool _done = false;
  bool _errored = false;
  Text _errorString;
  List<Shared<IDownloadOperation>> _operations;
  int _operationsComplete = 0;
  bool _abortRequested = false;  // a transfer stops when all that wait for it say so
};

}  // namespace Corvane::Enterprise
