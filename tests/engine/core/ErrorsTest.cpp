#include "engine/core/Errors.h"

#include "tests/support/Test.h"

namespace Testing::ErrorsTest {

/// The next function begins where this call would return to.
[[gnu::noinline]] void PullMissingRope() { Engine::ThrowNullReference(); }

TEST("a stack trace begins with the function that failed, also when that was its last call") {
  std::string trace;
  try {
    PullMissingRope();
  } catch (const Engine::Error& error) {
    trace = error.GetStackTrace();
  }
  CHECK(trace.substr(0, trace.find('\n')) == "Testing::ErrorsTest::PullMissingRope()");
}

}  // namespace Testing::ErrorsTest
