#pragma once

#include <cmath>
#include <limits>

#include "engine/math/Color.h"
#include "engine/math/Vector.h"

// The rules for values. Angles are in degrees; a positive turn about z runs counter-clockwise.
namespace Engine {

inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegreesToRadians = Pi / 180;
inline constexpr float RadiansToDegrees = 180 / Pi;
inline constexpr float Infinity = std::numeric_limits<float>::infinity();

// Numbers

/// Harmless when the limits are the wrong way round: the lower one is asked first.
constexpr float Clamp(float value, float min, float max) { return value < min ? min : value > max ? max : value; }
constexpr float Clamp01(float value) { return Clamp(value, 0, 1); }
/// 1 for zero.
constexpr float Sign(float value) { return value >= 0 ? 1.0f : -1.0f; }
/// Equal but for rounding: to about six digits.
bool Approximately(float a, float b);
/// The value wrapped into 0 to `length`; 0 when there is no length.
float Repeat(float value, float length);

/// These stop at the ends of `int`, and give 0 for what is not a number. Halves round to the even neighbour.
int RoundToInt(float value);
int FloorToInt(float value);
int CeilToInt(float value);
int TruncateToInt(float value);

// Interpolation: `t` is kept within 0 and 1 unless the name says otherwise.

constexpr float LerpUnclamped(float from, float to, float t) { return from + (to - from) * t; }
constexpr Color LerpUnclamped(const Color& from, const Color& to, float t) { return from + (to - from) * t; }
inline Vector2 LerpUnclamped(Vector2 from, Vector2 to, float t) { return from + (to - from) * t; }
inline Vector3 LerpUnclamped(Vector3 from, Vector3 to, float t) { return from + (to - from) * t; }
inline Vector4 LerpUnclamped(Vector4 from, Vector4 to, float t) { return from + (to - from) * t; }
constexpr float Lerp(float from, float to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
constexpr Color Lerp(const Color& from, const Color& to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
inline Vector2 Lerp(Vector2 from, Vector2 to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
inline Vector3 Lerp(Vector3 from, Vector3 to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
inline Vector4 Lerp(Vector4 from, Vector4 to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
/// Rotations take the shorter way.
Quaternion LerpUnclamped(Quaternion from, Quaternion to, float t);
Quaternion SlerpUnclamped(Quaternion from, Quaternion to, float t);
Quaternion Lerp(Quaternion from, Quaternion to, float t);
Quaternion Slerp(Quaternion from, Quaternion to, float t);
/// Where the value lies between the two, from 0 to 1; 0 when they are equal.
constexpr float InverseLerp(float from, float to, float value) {
  return from == to ? 0 : Clamp01((value - from) / (to - from));
}
/// Starts and ends at rest.
float SmoothStep(float from, float to, float t);

// Following a target

/// A step of at most `maxDelta`; arrives exactly.
float MoveTowards(float current, float target, float maxDelta);
Vector2 MoveTowards(Vector2 current, Vector2 target, float maxDelta);
Vector3 MoveTowards(Vector3 current, Vector3 target, float maxDelta);
/// A spring that never overshoots and is nearly there after `smoothTime` seconds. The caller keeps `velocity`.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed, float deltaTime);
Vector3 SmoothDamp(Vector3 current, Vector3 target, Vector3& velocity, float smoothTime, float maxSpeed,
                   float deltaTime);

// Vectors

/// Zero for a length up to 1e-5.
Vector2 Normalized(Vector2 vector);
Vector3 Normalized(Vector3 vector);
Vector2 ClampMagnitude(Vector2 vector, float maxLength);
/// Positive when `b` points to the left of `a`.
inline float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

// Angles and rotations

/// The shorter turn from one angle to another, above -180 and up to 180.
float DeltaAngle(float from, float to);
/// From 0 to 180; 0 when a vector has no length.
float Angle(Vector2 from, Vector2 to);
float Angle(Vector3 from, Vector3 to);
/// From -180 to 180, counter-clockwise positive.
float SignedAngle(Vector2 from, Vector2 to);
Vector2 Rotated(Vector2 vector, float degrees);
/// No turn when the axis has no length.
Quaternion AngleAxis(float degrees, Vector3 axis);
/// Turns z onto the direction and keeps y upwards. No turn when the direction has no length.
Quaternion LookRotation(Vector3 direction);
/// Turns about z, then x, then y.
Quaternion FromEuler(Vector3 degrees);
/// Each angle from 0 up to, but without, 360.
Vector3 ToEuler(Quaternion rotation);

// Matrices

/// Scales, then turns, then moves.
Matrix4 MakeTransform(Vector3 position, Quaternion rotation, Vector3 scale);
/// The inverse, always finite. What lies along an axis that was scaled to zero comes back as zero.
Matrix4 SafeInverse(const Matrix4& matrix);
inline Vector3 TransformPoint(const Matrix4& matrix, Vector3 point) { return Vector3(matrix * Vector4(point, 1)); }
inline Vector2 TransformPoint(const Matrix4& matrix, Vector2 point) {
  return {matrix[0].x * point.x + matrix[1].x * point.y + matrix[3].x,
          matrix[0].y * point.x + matrix[1].y * point.y + matrix[3].y};
}
/// Turns and scales, but doesn't move.
inline Vector3 TransformVector(const Matrix4& matrix, Vector3 vector) { return Vector3(matrix * Vector4(vector, 0)); }

}  // namespace Engine
