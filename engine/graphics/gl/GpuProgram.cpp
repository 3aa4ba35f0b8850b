/*
 * Builds shader programs from a shared base and a shader's own fragment code, and feeds them their
 * uniforms. Get compiles a pair of code and features when it is first asked for and returns the
 * same program from then on. The constructor links it, and FindUniforms sorts the active uniforms
 * into those of the base, the own numbers and the own textures. When drawing, Use must come before
 * UseView: it makes the program current, and uniforms are written to the current program.
 */
#include "engine/graphics/gl/GpuProgram.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <glm/gtc/type_ptr.hpp>
#include <map>
#include <utility>

#include "engine/core/Errors.h"
#include "engine/device/Window.h"
#include "engine/graphics/Pixels.h"
#include "engine/graphics/gl/GpuPass.h"
#include "engine/math/Math.h"

namespace Engine {
namespace {

// The palette goes on as a dark colour and three differences, so that the fragment stage can add
// up partial steps between neighbours. The position is taken relative to baseMiddle before the
// matrix applies, so the matrix has to expect that offset, as the one from UseView does.
// `invariant` keeps the positions equal between variants, whatever else each of them computes.
constexpr const char* BaseVertexSource = R"(
layout(location = 0) in vec2 vertexWorld;
layout(location = 1) in vec2 vertexUv;
layout(location = 2) in vec2 vertexSecondUv;
layout(location = 3) in vec4 vertexTint;
layout(location = 4) in float vertexSecondShare;
layout(location = 5) in float vertexAcross;
layout(location = 6) in float vertexPaletteShare;
layout(location = 7) in vec4 vertexDark;
layout(location = 8) in vec4 vertexDim;
layout(location = 9) in vec4 vertexPale;
layout(location = 10) in vec4 vertexLight;

uniform vec2 baseMiddle;  // of the view, in the world
uniform mat4 baseMiddleToViewport;

invariant gl_Position;

out vec4 tint, baseUvs;
out vec2 world;
out float baseAcross;
flat out float secondShare, paletteShare;
flat out vec4 paletteDark, paletteToDim, paletteToPale, paletteToLight;

void main() {
  world = vertexWorld;
  baseUvs = vec4(vertexUv, vertexSecondUv);
  tint = vertexTint;
  baseAcross = vertexAcross;
  secondShare = vertexSecondShare;
  paletteShare = vertexPaletteShare;
  paletteDark = vertexDark;
  paletteToDim = vertexDim - vertexDark;
  paletteToPale = vertexPale - vertexDim;
  paletteToLight = vertexLight - vertexPale;
  // An edge right between two of the device's steps could fall to either side, each time anew.
  const float aside = 2e-7;
  gl_Position = vec4((baseMiddleToViewport * vec4(vertexWorld - baseMiddle, 0.0, 1.0)).xy + aside, 0.0, 1.0);
}
)";

constexpr const char* BaseFragmentSource = R"(
precision highp float;
precision highp sampler2D;

in vec4 tint, baseUvs;  // four numbers each, or the software renderer mixes them up
in vec2 world;
in float baseAcross;
flat in float secondShare, paletteShare;
flat in vec4 paletteDark, paletteToDim, paletteToPale, paletteToLight;

#define uv baseUvs.xy
#define secondUv baseUvs.zw

uniform sampler2D _MainTex, _SecondaryTex;
uniform vec4 baseClipArea, baseClipSharpness;

out vec4 baseResult;

float Coverage(float growth) {
  vec2 texels = uv * vec2(textureSize(_MainTex, 0));
  float texelsPerPixel = sqrt(0.5 * (dot(dFdx(texels), dFdx(texels)) + dot(dFdy(texels), dFdy(texels))));
  float inside = (texture(_MainTex, uv).a - 0.5) * 2.0 * DISTANCE_REACH + growth;
  return clamp(inside / clamp(texelsPerPixel, 0.001, 2.0 * DISTANCE_REACH) + 0.5, 0.0, 1.0);
}

vec4 Picture() {
  vec4 color = vec4(1.0);
#if WITH_DISTANCES
  color *= Coverage(0.0);
#elif WITH_PICTURE
  color = texture(_MainTex, uv);
#endif
#if WITH_SECOND_PICTURE
  color = mix(color, texture(_SecondaryTex, secondUv), secondShare);
#endif
#if WITH_PALETTE
  // All multiplied by the opacity, as the colours are.
  vec3 lightness = clamp(4.0 * color.g - vec3(0.5, 1.5, 2.5) * color.a, 0.0, color.a);
  vec4 painted = paletteDark * color.a + lightness.x * paletteToDim + lightness.y * paletteToPale +
                 lightness.z * paletteToLight;
  color = paletteShare > 0.0 ? painted : color;
#endif
  return color;
}

vec4 Shade();

void main() {
  baseResult = Shade();
#if WITH_SMOOTH_SIDES
  float pixelAcross = max(length(vec2(dFdx(baseAcross), dFdy(baseAcross))), 1e-6);
  baseResult *= clamp(min(baseAcross, 1.0 - baseAcross) / pixelAcross, 0.0, 1.0);
#endif
#if WITH_CLIP
  vec4 inside = vec4(world - baseClipArea.xy, baseClipArea.zw - world) * baseClipSharpness;
  vec2 shown = clamp(min(inside.xy, inside.zw), 0.0, 1.0);
  baseResult *= shown.x * shown.y;
#endif
#if WITH_OWN_CODE
  baseResult = clamp(baseResult, 0.0, 1.0);  // keeps it off the software renderer's fast way, which mixes up some code
#endif
#if WITH_CUTOUT
  if (baseResult.a < 0.5) discard;
#endif
}
#line 1
)";

// The least softness that Use divides by. A softness of 0 would give an infinite sharpness, and a
// pixel right on the edge would multiply it by 0.
constexpr float HardestClipEdge = 1e-5f;  // world units

// Defines every switch as 1 or 0, as the base tests them with `#if`. The heading has to stay in
// front of all other source, because `#version` must come first.
std::string GetVariantHeading(unsigned features) {
  const auto define = [&](const std::string& name, ShaderFeature feature) {
    return "#define " + name + (features & feature ? " 1\n" : " 0\n");
  };
  // The reach gets its ".0" because this shader language doesn't turn integers into floats by
  // itself.
  return "#version 300 es\n" + define("WITH_PICTURE", WithPicture) + define("WITH_SECOND_PICTURE", WithSecondPicture) +
         define("WITH_PALETTE", WithPalette) + define("WITH_CLIP", WithClip) + define("WITH_CUTOUT", WithCutout) +
         define("WITH_SMOOTH_SIDES", WithSmoothSides) + define("WITH_DISTANCES", WithDistances) +
         define("WITH_OWN_CODE", WithOwnCode) + "#define DISTANCE_REACH " + std::to_string(Pixels::DistanceReach) +
         ".0\n";
}

/// Returns what the compiler has to say.
std::string AttachStage(GLuint program, GLenum stage, const std::string& source) {
  // A failed compilation doesn't stop anything here: the stage is attached all the same, and the
  // constructor notices when linking fails.
  const GLuint shader = glCreateShader(stage);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  glAttachShader(program, shader);

  char log[1024] = "";
  glGetShaderInfoLog(shader, sizeof log, nullptr, log);
  // Only marks the shader for deletion. It lives on while it is attached to the program.
  glDeleteShader(shader);
  return log;
}

// Reads the value from the front of `values`. Arrays of vec4 and mat4 can be passed in one go,
// because their Vector4s lie next to each other without gaps.
void SetOwnUniform(const GpuProgram::Uniform& uniform, const Vector4* values) {
  switch (uniform.Type) {
    case GL_FLOAT:
      return glUniform1f(uniform.Location, values->x);
    case GL_FLOAT_VEC2:
      return glUniform2fv(uniform.Location, 1, &values->x);
    case GL_FLOAT_VEC3:
      return glUniform3fv(uniform.Location, 1, &values->x);
    case GL_FLOAT_VEC4:
      return glUniform4fv(uniform.Location, uniform.Length, &values->x);
    case GL_FLOAT_MAT4:
      return glUniformMatrix4fv(uniform.Location, uniform.Length, false, &values->x);
    case GL_INT:
    case GL_BOOL:
      // Whole numbers and switches travel as floats too. Rounding lets 2.9999 count as 3, where a
      // cast would make it 2.
      return glUniform1i(uniform.Location, RoundToInt(values->x));
  }
}

}  // namespace

// Use steps through the values by this count, so whoever fills them has to lay them out alike: a
// vec3 takes 1, a mat4 takes 4 and an array of two mat4 takes 8.
int GpuProgram::Uniform::GetVectorCount() const { return Type == GL_FLOAT_MAT4 ? 4 * Length : Length; }

const GpuProgram& GpuProgram::Get(const std::string& code, unsigned features) {
  // A map leaves its entries in place when it grows, so the references handed out stay valid.
  static std::map<std::pair<std::string, unsigned>, GpuProgram> programs;

  const std::pair key(code, features);
  auto found = programs.find(key);
  // If the constructor throws, nothing is stored, and the next request compiles again. The
  // temporary's end does no harm to the stored copy, as the class has no destructor that would
  // delete the program.
  if (found == programs.end()) found = programs.emplace(key, GpuProgram(code, features)).first;
  return found->second;
}

GpuProgram::GpuProgram(const std::string& code, unsigned features) {
  Window::RequireContext();

  const std::string heading = GetVariantHeading(features);
  _program = glCreateProgram();
  AttachStage(_program, GL_VERTEX_SHADER, heading + BaseVertexSource);
  // The own code goes last, so that it can use the base's uniforms, macros and functions. Only
  // this log is kept, as the vertex stage holds nothing but the base.
  const std::string compilerLog = AttachStage(_program, GL_FRAGMENT_SHADER, heading + BaseFragmentSource + code);
  glLinkProgram(_program);

  GLint isLinked = false;
  glGetProgramiv(_program, GL_LINK_STATUS, &isLinked);
  if (!isLinked) {
    char linkerLog[1024] = "";
    glGetProgramInfoLog(_program, sizeof linkerLog, nullptr, linkerLog);
    glDeleteProgram(_program);
    throw ArgumentError(compilerLog + linkerLog);
  }

  FindUniforms();
}

void GpuProgram::FindUniforms() {
  // The glUniform1i calls below write to the current program.
  glUseProgram(_program);
  _middle = glGetUniformLocation(_program, "baseMiddle");
  _middleToViewport = glGetUniformLocation(_program, "baseMiddleToViewport");
  _clipArea = glGetUniformLocation(_program, "baseClipArea");
  _clipSharpness = glGetUniformLocation(_program, "baseClipSharpness");

  GLint count = 0;
  glGetProgramiv(_program, GL_ACTIVE_UNIFORMS, &count);
  for (int index = 0; index < count; ++index) {
    char fullName[128] = "";
    Uniform uniform{};
    glGetActiveUniform(_program, index, sizeof fullName, nullptr, &uniform.Length, &uniform.Type, fullName);
    uniform.Location = glGetUniformLocation(_program, fullName);
    // A uniform that this variant doesn't use has -1 here, which matches none that can be set by
    // its location.
    const int ofTheBase[] = {_middle, _middleToViewport, _clipArea, _clipSharpness};
    if (std::ranges::find(ofTheBase, uniform.Location) != std::end(ofTheBase)) continue;

    const std::string_view name = fullName;
    // An array is listed as `name[0]`, of which `name` remains. Without a bracket, find returns
    // npos and the whole name is kept.
    uniform.Id = name.substr(0, name.find('['));
    if (uniform.Type != GL_SAMPLER_2D) {
      _ownUniforms.push_back(uniform);
    } else if (uniform.Id == BaseProperties::MainTexture) {
      // Units are assigned just once, since a program keeps the values of its uniforms.
      glUniform1i(uniform.Location, MainUnit);
    } else if (uniform.Id == BaseProperties::SecondTexture) {
      glUniform1i(uniform.Location, SecondUnit);
    } else {
      // The first own texture gets unit 2, the next one 3, so the place in GetOwnTextures plus
      // BaseUnitCount is the unit. The size must be read before the name is added.
      glUniform1i(uniform.Location, BaseUnitCount + static_cast<int>(_ownTextures.size()));
      _ownTextures.push_back(uniform.Id);
    }
  }
}

void GpuProgram::UseView(const Matrix4& worldToTarget) const {
  const Matrix4 view = GpuPass::GetTargetToViewport() * worldToTarget;
  // Stores the new view and compares the one before it. The program still has the uniforms of an
  // equal view, so nothing needs to be sent.
  if (std::exchange(_view, view) == view) return;

  // Canvases lie thousands of units away, where a step between two numbers is a good part of a pixel.
  const Vector2 middle(SafeInverse(worldToTarget)[3]);
  // The middle is the world point that lands on the target's origin. Near it, the differences that
  // the vertex stage computes are small and keep their precision.
  Matrix4 fromMiddle = view;
  // Replaces the translation with the place where the middle itself lands. Large numbers nearly
  // cancel out here, such as 0.01 * 5000 - 50, hence the doubles.
  fromMiddle[3] = glm::dmat4(view) * glm::dvec4(middle, 0, 1);
  glUniform2fv(_middle, 1, glm::value_ptr(middle));
  glUniformMatrix4fv(_middleToViewport, 1, false, glm::value_ptr(fromMiddle));
}

void GpuProgram::Use(const std::optional<ClipRect>& clip, std::span<const Vector4> ownValues) const {
  glUseProgram(_program);

  if (clip) {
    // Turns a width into a factor: with a softness of 4, a point 2 units inside the edge is shown
    // by 2 * 0.25, a half. The order is left, bottom, right, top, as in the shader's `inside`.
    const Vector4 sharpness = 1.0f / glm::max(clip->Softness, HardestClipEdge);
    glUniform4f(_clipArea, clip->Area.X, clip->Area.Y, clip->Area.GetXMax(), clip->Area.GetYMax());
    glUniform4fv(_clipSharpness, 1, glm::value_ptr(sharpness));
  }

  // Takes the values from front to back, so they must be in the order of GetOwnUniforms and as
  // many as all the vector counts together.
  for (const Uniform& uniform : _ownUniforms) {
    SetOwnUniform(uniform, ownValues.data());
    ownValues = ownValues.subspan(uniform.GetVectorCount());
  }
}

}  // namespace Engine
