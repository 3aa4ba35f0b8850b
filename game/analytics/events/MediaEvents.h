#pragma once

// The events of screen recording and talk-back.

#include "game/platform/events/BqEvent.h"

namespace Corvane::World {

BQ_EVENT(RecordingExit, "recording", "exit", Always);
BQ_EVENT(RecordingSave, "recording", "save", Always);
BQ_EVENT(RecordingShare, "recording", "share", Always);
BQ_EVENT(RecordingStart, "recording", "start", Always, P1(ScreenId), P3(SeqNum));
BQ_EVENT(RecordingStop, "recording", "stop", Always, Res(RecordingLengthMs), P1(ScreenId), P2(StopType));
BQ_EVENT(RecordingTap, "recording", "tap", Always, Res(TimeSinceFirstStartAppMs), P1(SceneId));

BQ_EVENT(TalkbackRepeat, "talkback", "repeat", Always, P1(ScreenId), P2(CharacterId));
BQ_EVENT(TalkbackStart, "talkback", "start", Always, Res(TimeSinceFirstStartAppMs), P1(ScreenId), P2(CharacterId),
         P5(NewButtonState));
/// Whatever the fields are called, the reports expect the time since the first start, and the character's id as
/// StopType.
BQ_EVENT(TalkbackStop, "talkback", "stop", Always, Res(TimeSinceTalkbackActivatedMs), P1(ScreenId), P2(StopType),
         P5(PreviousButtonState));

}  // namespace Corvane::World
