/*
 * Sums up a caller's operations as one mean progress, a done flag and the first error.
 */
#include "game/platform/assets/DownloadTracker.h"

namespace Corvane::Enterprise {

void DownloadTracker::CompleteOne(std::string_view errorMessage) {
  if (_operations.IsEmpty()) {
    // With nothing to wait for, the tracker is simply done.
    _operationsComplete = 0;
    _progress = 1;
    _done = true;
  } else {
    UpdateProgress();
    _done = ++_operationsComplete == _operations.Count();
  }

  if (errorMessage.empty() || _errored) return;
  _errorString = errorMessage;
  _errored = true;
}

void DownloadTracker::UpdateProgress() {
  if (_operations.IsEmpty()) return;

  float sum = 0;
  for (const Shared<IDownloadOperation>& operation : _operations) sum += operation->GetProgress();
  _progress = sum / _operations.Count();
}

void DownloadTracker::Add(Shared<IDownloadOperation> operation) {
  _operations.Add(std::move(operation));
  if (!_done) return;

  _done = false;
  // Counts the earlier operations as full and the new one as 0: a fourth after three gives 0.75.
  _progress = (_operations.Count() - 1.0f) / _operations.Count();
}

}  // namespace Corvane::Enterprise
