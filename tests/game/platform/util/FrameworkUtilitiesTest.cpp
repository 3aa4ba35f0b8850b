/*
 * Pins down the edge cases of the small platform helpers: time, versions, digests, gzip and stream
 * copying. The tests are independent of each other; those on time drive a clock that moves only
 * when told to, so they can compare exact values.
 */
#include <sstream>

#include "engine/core/Clock.h"
#include "game/platform/util/CryptoUtils.h"
#include "game/platform/util/Gzip.h"
#include "game/platform/util/StreamUtils.h"
#include "game/platform/util/TimeUtils.h"
#include "game/platform/util/VersionUtils.h"
#include "tests/support/Test.h"

namespace Corvane::Enterprise {

using namespace Testing;

TEST("The time of day stands still within a frame, unless it is asked for anew") {
  DateTime before = TimeUtils::GetUtcNow();
  // The clock moves on by a minute without a new frame, so GetUtcNow still returns the value it
  // took above, while GetCurrentTimeMillis reads the clock each time.
  Clock::Sleep(60);
  CHECK(TimeUtils::GetUtcNow() == before);
  CHECK(TimeUtils::GetCurrentTimeMillis() == TimeUtils::ToTimeMillis(before) + 60'000);

  TimeUtils::ResetEngineFrameNumber();
  CHECK(TimeUtils::GetUtcNow() == before.AddSeconds(60));
  Step();
  CHECK(TimeUtils::GetUtcNow() > before.AddSeconds(60));
}

TEST("Now is the wall clock tagged as UTC, while a local time converts to its instant") {
  // With local time two hours ahead of the epoch, GetNow gives 2 * 3600 * 1000 = 7,200,000 ms,
  // because its wall clock reading is taken for UTC. A value of local kind is converted back first
  // and gives 0.
  Clock::UseVirtual(DateTime::UnixEpoch(), 1.0 / 60, TimeSpan::FromHours(2));
  CHECK(TimeUtils::ToTimeMillis(TimeUtils::GetNow()) == 7'200'000);
  CHECK(TimeUtils::ToTimeMillis(TimeUtils::GetUtcNow().ToLocalTime()) == 0);

  // This is the last millisecond of the year 9999; one more is out of range.
  CHECK(TimeUtils::ToDateTime(253'402'300'799'999).GetYear() == 9999);
  CHECK_THROWS_AS(TimeUtils::ToDateTime(253'402'300'800'000), OutOfRangeError);
  CHECK_THROWS_AS(TimeUtils::ToTimeMillis(DateTime(0, DateTimeKind::Local)), OutOfRangeError);
}

TEST("Versions are filled up with zeros, compared by number, and never guessed") {
  auto parse = VersionUtils::ParseMissingToZero;
  CHECK(parse("2.5") == parse("2.5.0.0"));
  CHECK(parse("3.1.4").ToString() == "3.1.4.0");
  CHECK(parse("1.10") > parse("1.9.9.9"));

  CHECK_THROWS_AS(parse(nullptr), ArgumentNullError);
  // Two to four parts are accepted; "2" has too few and the next one too many.
  CHECK_THROWS_AS(parse("2"), ArgumentError);
  CHECK_THROWS_AS(parse("1.2.3.4.5"), ArgumentError);
  CHECK_THROWS_AS(parse("1..2"), FormatError);
  CHECK_THROWS_AS(parse("1.2b"), FormatError);
  CHECK_THROWS_AS(parse("1.-2"), OutOfRangeError);
  // One more than the largest signed 32-bit number.
  CHECK_THROWS_AS(parse("1.2147483648"), OverflowError);
}

TEST("Digests are lower-case hexadecimal, and gzip passes nothing through and refuses half a stream") {
  CHECK(CryptoUtils::Sha1("") == "da39a3ee5e6b4b0d3255bfef95601890afd80709");
  CHECK(CryptoUtils::ComputeSha256("abc") == "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  CHECK_THROWS_AS(CryptoUtils::Sha1(nullptr), ArgumentNullError);

  CHECK(Gzip::CompressBytes("") == "");
  CHECK(Gzip::DecompressBytes(nullptr).IsNull());
  Text packed = Gzip::CompressBytes("a ball and a boat");
  CHECK(Gzip::DecompressBytes(packed) == "a ball and a boat");
  // A gzip stream ends with a checksum and a length of four bytes each, so this cut leaves the
  // compressed data whole and takes only the length.
  CHECK_THROWS_AS(Gzip::DecompressBytes(packed->substr(0, packed->size() - 4)), InvalidDataError);
}

TEST("A stream is copied whole, also where it ends within the buffer") {
  // The text has 7 characters: the sizes give single characters, a full buffer and a part of one
  // (4 + 3), one exactly full buffer, and one that is never filled.
  for (int bufferSize : {1, 4, 7, 100}) {
    std::istringstream input("a kite!");
    std::ostringstream output;
    StreamUtils::Copy(input, output, bufferSize);
    CHECK(output.str() == "a kite!");
  }
}

}  // namespace Corvane::Enterprise
