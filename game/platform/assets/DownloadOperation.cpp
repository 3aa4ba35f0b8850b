/*
 * Passes the start, progress and end of one transfer on to every request that shares it. An
 * operation is started when it gets an owner entry, and its handlers run when it finishes.
 */
#include "game/platform/assets/DownloadOperation.h"

#include <algorithm>

#include "engine/core/Log.h"

namespace Corvane::Enterprise {

Connection DownloadOperation::OnCompleted(Event<Result>::Handler handler) {
  if (!IsDone()) return _completed.Add(std::move(handler));
  // Finish has already cleared the event, so a late handler would not be called from there.
  handler(_result);
  return {};
}

void DownloadOperation::Start() {
  if (_result != Result::WaitingToStart) throw InvalidOperationError(GetAlreadyStartedMessage());
  _result = Result::InProgress;
}

void DownloadOperation::Finish(Result result) {
  // Set before the event is raised, so that a handler already sees the operation as finished.
  _result = result;
  _completed.RaiseThrough(Barrier, result);
  _completed.Clear();
}

void DownloadOwners::Add(Shared<DownloadTracker> tracker, Shared<DownloadOperation> operation) {
  operation->Start();
  // A late joiner takes over the progress made so far.
  operation->SetTransferProgress(_progress);
  _owners.Add({std::move(tracker), std::move(operation)});
}

void DownloadOwners::SetProgress(float progress) {
  _progress = std::clamp(progress, 0.0f, 1.0f);
  for (const Owner& owner : _owners) {
    owner.Operation->SetTransferProgress(_progress);
    owner.Tracker->UpdateProgress();
  }
}

bool DownloadOwners::DoAllWantAbort() const {
  // True for an empty list too, so add an owner before asking.
  return std::ranges::all_of(_owners.Items(), [](const Owner& owner) { return owner.Tracker->_abortRequested; });
}

void DownloadOwners::Finish(IDownloadOperation::Result result, std::string_view message) {
  for (const Owner& owner : _owners) {
    // Must precede CompleteOne, which reads the operation's final progress.
    owner.Operation->Finish(result);
    owner.Tracker->CompleteOne(message);
  }
}

}  // namespace Corvane::Enterprise
