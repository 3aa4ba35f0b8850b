/*
 * Does the arithmetic for interpolation, following a target, angles and matrices. Templates at the
 * top hold the rules that numbers and vectors share, and the public overloads pass on to them.
 * Several functions catch input without a direction or an inverse and give a plain result instead.
 * Nothing is remembered here between calls: a damped motion goes on only through the velocity that
 * the caller keeps.
 */
#include "engine/math/Math.h"

#include <algorithm>

namespace Engine {
namespace {

constexpr float ShortestDirection = 1e-5f;

template <class Vector>
Vector NormalizedOrZero(Vector vector) {
  const float length = glm::length(vector);
  // A length that is not a number fails the comparison too, and gives zero.
  return length > ShortestDirection ? vector / length : Vector();
}

template <class Value>
Value Shortened(Value value, float maxLength) {
  const float length = glm::length(value);
  // The second test keeps a zero value from being divided by its length when the limit is
  // negative.
  return length > maxLength && length > 0 ? value / length * maxLength : value;
}

template <class Value>
Value StepTowards(Value current, Value target, float maxDelta) {
  const float distance = glm::length(target - current);
  // Returning the target itself avoids rounding near it, and the zero test guards the division
  // when `maxDelta` is negative. From 2 towards 10 by 3 gives 5.
  if (distance == 0 || distance <= maxDelta) return target;
  return current + (target - current) / distance * maxDelta;
}

// A critically damped spring, solved exactly, so that the frame rate doesn't change the motion.
template <class Value>
Value SpringTowards(Value current, Value target, Value& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  // Negative time would make `decay` greater than 1 and drive the value away.
  if (deltaTime <= 0) return current;

  // Keeps the frequency finite for a smooth time of zero.
  smoothTime = std::max(smoothTime, 0.0001f);
  const float frequency = 2 / smoothTime;
  const float decay = std::exp(-frequency * deltaTime);
  // Limits the speed by pretending that the target is nearer: with a top speed of 10 and a smooth
  // time of 0.5, one 100 away pulls as if it were 5 away.
  const Value stretch = Shortened(current - target, maxSpeed * smoothTime);
  const Value drift = (velocity + stretch * frequency) * deltaTime;
  const Value next = current - stretch + (stretch + drift) * decay;

  // Positive when the step ends beyond the target as seen from the start; the motion then stops
  // there with no velocity left.
  const bool overshoots = glm::dot(target - current, next - target) > 0;
  velocity = overshoots ? Value() : (velocity - drift * frequency) * decay;
  return overshoots ? target : next;
}

// Takes an `atan2` result, from -180 to 180, so one added turn is enough: -90 becomes 270.
float ReportedAngle(double radians) {
  const float degrees = static_cast<float>(glm::degrees(radians));
  // Rounding noise just below zero would be reported as nearly 360.
  return degrees < -1e-4f ? degrees + 360 : std::max(0.0f, degrees);
}

// A single infinite element or one that is not a number spoils the sum, since opposite infinities
// don't cancel to a finite value.
bool IsFinite(const Matrix4& matrix) {
  const Vector4 sum = matrix[0] + matrix[1] + matrix[2] + matrix[3];
  return std::isfinite(sum.x + sum.y + sum.z + sum.w);
}

}  // namespace

bool Approximately(float a, float b) {
  const float tolerance = 1e-6f * std::max(std::abs(a), std::abs(b));
  // The lower bound lets two zeros pass, as the comparison is strict and their own tolerance is 0.
  return std::abs(a - b) < std::max(tolerance, 8 * std::numeric_limits<float>::denorm_min());
}

float Repeat(float value, float length) {
  // Rounding down wraps negative values upwards: -30 in 360 gives 330. The clamp catches results
  // that rounding pushed just outside.
  return length == 0 ? 0 : Clamp(value - std::floor(value / length) * length, 0, length);
}

// `nearbyint` follows the current rounding mode; the even neighbour for halves relies on the
// default one.
int RoundToInt(float value) { return TruncateToInt(std::nearbyint(value)); }

int FloorToInt(float value) { return TruncateToInt(std::floor(value)); }

int CeilToInt(float value) { return TruncateToInt(std::ceil(value)); }

int TruncateToInt(float value) {
  using Limits = std::numeric_limits<int>;
  // Clamped as `double` because a float can't hold the largest `int`; it would round up to
  // 2147483648, which doesn't fit. The cast is undefined for what is not a number, hence the test
  // before it.
  return std::isnan(value) ? 0 : static_cast<int>(std::clamp<double>(value, Limits::min(), Limits::max()));
}

Quaternion LerpUnclamped(Quaternion from, Quaternion to, float t) {
  // A quaternion and its negative are the same rotation, so the sign picks the nearer one. `Sign`
  // gives 1 for zero, which keeps the target from vanishing at a half turn.
  return glm::normalize(from * (1 - t) + to * (t * Sign(glm::dot(from, to))));
}

Quaternion SlerpUnclamped(Quaternion from, Quaternion to, float t) { return glm::slerp(from, to, t); }

Quaternion Lerp(Quaternion from, Quaternion to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

Quaternion Slerp(Quaternion from, Quaternion to, float t) { return SlerpUnclamped(from, to, Clamp01(t)); }

// `smoothstep` already keeps its result within 0 and 1, so the unclamped blend is enough.
float SmoothStep(float from, float to, float t) { return LerpUnclamped(from, to, glm::smoothstep(0.0f, 1.0f, t)); }

float MoveTowards(float current, float target, float maxDelta) { return StepTowards(current, target, maxDelta); }

Vector2 MoveTowards(Vector2 current, Vector2 target, float maxDelta) { return StepTowards(current, target, maxDelta); }

Vector3 MoveTowards(Vector3 current, Vector3 target, float maxDelta) { return StepTowards(current, target, maxDelta); }

float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime) {
  return SpringTowards(current, target, velocity, smoothTime, maxSpeed, deltaTime);
}

Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float smoothTime, float maxSpeed,
                   float deltaTime) {
  return SpringTowards(current, target, velocity, smoothTime, maxSpeed, deltaTime);
}

Vector2 Normalized(Vector2 vector) { return NormalizedOrZero(vector); }

Vector3 Normalized(Vector3 vector) { return NormalizedOrZero(vector); }

Vector2 ClampMagnitude(Vector2 vector, float maxLength) { return Shortened(vector, maxLength); }

float DeltaAngle(float from, float to) {
  const float turn = Repeat(to - from, 360);
  // From 10 to 350 wraps to 340 and becomes -20.
  return turn > 180 ? turn - 360 : turn;
}

float Angle(Vector2 from, Vector2 to) { return Angle(Vector3(from, 0), Vector3(to, 0)); }

float Angle(Vector3 from, Vector3 to) {
  const float sine = glm::length(glm::cross(from, to));
  const float cosine = glm::dot(from, to);
  // Both parts carry the same factor, the product of the lengths, so nothing needs normalizing.
  // Unlike an arc cosine, this stays precise near 0 and 180.
  return sine == 0 && cosine == 0 ? 0 : std::atan2(sine, cosine) * RadiansToDegrees;
}

// Opposite vectors have a cross product of zero, which `Sign` counts as positive, so they give
// 180.
float SignedAngle(Vector2 from, Vector2 to) { return Angle(from, to) * Sign(Cross(from, to)); }

Vector2 Rotated(Vector2 vector, float degrees) {
  const float sine = std::sin(degrees * DegreesToRadians);
  const float cosine = std::cos(degrees * DegreesToRadians);
  return {vector.x * cosine - vector.y * sine, vector.x * sine + vector.y * cosine};
}

Quaternion AngleAxis(float degrees, Vector3 axis) {
  axis = Normalized(axis);
  return axis == Vector3() ? Quaternion() : glm::angleAxis(degrees * DegreesToRadians, axis);
}

Quaternion FromEuler(Vector3 degrees) {
  // The rightmost turn acts first. `ToEuler` takes apart exactly this order, so the two must
  // change together.
  return AngleAxis(degrees.y, {0, 1, 0}) * AngleAxis(degrees.x, {1, 0, 0}) * AngleAxis(degrees.z, {0, 0, 1});
}

Quaternion LookRotation(Vector3 direction) {
  direction = Normalized(direction);
  // Negated because a positive turn about x tips z downwards: straight up needs a pitch of -90.
  const float pitch = std::atan2(-direction.y, std::hypot(direction.x, direction.z));
  return FromEuler(Vector3(pitch, std::atan2(direction.x, direction.z), 0) * RadiansToDegrees);
}

Vector3 ToEuler(Quaternion rotation) {
  const glm::dmat3 axes = glm::mat3_cast(glm::normalize(glm::dquat(rotation)));
  // Never negative, so x comes back within a quarter turn of level. A turn of 120 about x is
  // reported as (60, 180, 180), the same rotation.
  const double cosineX = std::hypot(axes[2].x, axes[2].z);
  const float x = ReportedAngle(std::atan2(-axes[2].y, cosineX));

  // A quarter turn about x lays z onto y, which then takes the whole turn.
  if (cosineX < 1e-6) return {x, ReportedAngle(std::atan2(-axes[0].z, axes[0].x)), 0};
  return {x, ReportedAngle(std::atan2(axes[2].x, axes[2].z)), ReportedAngle(std::atan2(axes[0].y, axes[1].y))};
}

Matrix4 MakeTransform(Vector3 position, Quaternion rotation, Vector3 scale) {
  // The cast expects a quaternion of unit length; any other would distort the axes.
  const glm::mat3 axes = glm::mat3_cast(rotation);
  return {Vector4(axes[0] * scale.x, 0), Vector4(axes[1] * scale.y, 0), Vector4(axes[2] * scale.z, 0),
          Vector4(position, 1)};
}

Matrix4 SafeInverse(const Matrix4& matrix) {
  // An axis scaled to zero makes the determinant zero, and dividing by it leaves elements that
  // aren't finite.
  if (const Matrix4 inverse = glm::inverse(matrix); IsFinite(inverse)) return inverse;

  // Measures a point along each axis that is left.
  Matrix4 inverse;
  for (int axis = 0; axis < 3; ++axis) {
    const Vector3 direction(matrix[axis]);
    const float square = glm::dot(direction, direction);
    // Dividing by the squared length also undoes the scale: for the axis (2, 0, 0) the measure is
    // (0.5, 0, 0).
    const Vector3 measure = square > 1e-30f ? direction / square : Vector3();
    for (int column = 0; column < 3; ++column) inverse[column][axis] = measure[column];
    // Takes the position off again: at position 4 with measure 0.5 this is -2, so a point at 10
    // comes back as 3.
    inverse[3][axis] = -glm::dot(measure, Vector3(matrix[3]));
  }
  return IsFinite(inverse) ? inverse : Matrix4();
}

}  // namespace Engine
