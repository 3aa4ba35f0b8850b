/*
 * Feeds frame times in seconds to the sampler and checks the statistics it draws from its buckets,
 * then reads memory figures out of texts laid out like the system's files. Frames may be recorded
 * only between Start and Stop, and a new Start forgets the earlier ones.
 */
#include "engine/core/Errors.h"
#include "game/analytics/performance/FrameSampler.h"
#include "game/analytics/performance/MemoryUtils.h"
#include "tests/support/Test.h"

namespace MeasuringTest {

using namespace Corvane;
using namespace Corvane::Enterprise;
using doctest::Approx;

// The sampler is handed back still running, so the caller can read it, go on recording or stop it.
FrameSampler Sample(std::initializer_list<float> times) {
  FrameSampler sampler;
  sampler.Start();
  for (const float time : times) sampler.RecordFrameTime(time);
  return sampler;
}

TEST("A frame's time is rounded up to a tenth of a millisecond, and kept coarser the longer it is") {
  // 0.05f is a little more than 50 ms: in 64 bits it would be rounded up to the next bucket.
  const std::pair<float, float> cases[] = {{-1, 0},        {0.00005f, 0.1f}, {0.05f, 50}, {1 / 60.0f, 16.7f},
                                           {0.1239f, 123}, {1.239f, 1230},   {12, 9990}};
  for (const auto& [seconds, milliseconds] : cases) CHECK(Sample({seconds}).GetMedian() * 1000 == Approx(milliseconds));
  // With an even count the two middle frames are averaged, here across the change of step: (99.9 +
  // 100) / 2 = 99.95.
  CHECK(Sample({0.09985f, 0.09985f, 0.1005f, 0.1005f}).GetMedian() * 1000 == Approx(99.95));
}

TEST("Average, deviation and hitches come out of the counters, which a new start empties") {
  // The buckets are 10, 10, 10, 30 and 40 ms, with a mean of 20.
  FrameSampler sampler = Sample({0.00995f, 0.00995f, 0.00995f, 0.02995f, 0.03995f});
  CHECK(sampler.GetAverageFrameLength() == Approx(0.020));
  CHECK(sampler.GetMedian() == Approx(0.010));
  // The squared distances add up to 800; divided by all 5 frames that is 160, whose root is
  // 12.649.
  CHECK(sampler.GetFrameLengthError() * 1000 == Approx(12.649).epsilon(0.001));
  // The shares fit limits of 26 and 34 ms, which are 30 and 70 percent above the mean: two frames
  // of five pass the first, one the second.
  CHECK(sampler.GetHitchPercentage(30) == 40);
  CHECK(sampler.GetHitchPercentage(70) == 20);

  sampler.Stop();
  CHECK_THROWS_WITH(sampler.RecordFrameTime(1), "Must be between Start/Stop pair");
  sampler.Start();
  // No frames have been recorded since the new start, and -1 says so.
  CHECK(sampler.GetMedian() == -1);
  sampler.RecordFrameTime(0.5f);
  CHECK(sampler.GetAverageFrameLength() == Approx(0.5));
}

TEST("The system's memory files are read by name and by place") {
  // The first line holds the name of a field inside its value, so a match counts only at the start
  // of a line. A number with a letter stuck to it isn't read.
  const char* status = "Name:\tVmRSS: 1\nVmRSS:\t   2048 kB\nVmSwap:\t12x kB\n";
  CHECK(MemoryUtils::ReadField(status, "VmRSS:") == 2048);
  CHECK(!MemoryUtils::ReadField(status, "VmSwap:"));
  CHECK(!MemoryUtils::ReadField(status, "VmSize:"));

  // The process name in brackets can itself hold spaces and brackets, so it ends at the last one.
  // Places count from 0: 77 is 0, the name 1 and S 2, which puts 11 at place 11 and nothing at 12.
  const char* stat = "77 (a) b (c) S 3 4 5 6 7 8 9 10 11\n";
  CHECK(MemoryUtils::ReadStatField(stat, 11) == 11);
  CHECK(!MemoryUtils::ReadStatField(stat, 12));
  CHECK(MemoryUtils::GetProcessMemoryInfo(false).VirtualMemorySize > 1'000'000);
}

}  // namespace MeasuringTest
