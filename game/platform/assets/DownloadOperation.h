#pragma once

#include <string_view>

#include "game/platform/assets/DownloadTracker.h"

namespace Corvane::Enterprise {

/// What the operations of both downloaders have in common.
class DownloadOperation : public IDownloadOperation {
 public:
  Connection OnCompleted(Event<Result>::Handler handler) override;
  Result GetOperationResult() const override { return _result; }
  bool IsDone() const { return _result != Result::WaitingToStart && _result != Result::InProgress; }

  /// Binds it to a transfer; a second time throws InvalidOperationError.
  void Start();
  void SetTransferProgress(float progress) { _transferProgress = progress; }
  virtual void Finish(Result result);

 protected:
  virtual const char* GetAlreadyStartedMessage() const = 0;

  Result _result = Result::WaitingToStart;
  float _transferProgress = 0;

 private:
  Event<Result> _completed;
};

/// The requests that one transfer serves.
class DownloadOwners {
 public:
  void Add(Shared<DownloadTracker> tracker, Shared<DownloadOperation> operation);
  void SetProgress(float progress);
  bool DoAllWantAbort() const;
  /// The message is empty for a success.
  void Finish(IDownloadOperation::Result result, std::string_view message);

 private:
  struct Owner {
    Shared<DownloadTracker> Tracker;
    Shared<DownloadOperation> Operation;
  };

  List<Owner> _owners;
  float _progress = 0;
};

}  // namespace Corvane::Enterprise
