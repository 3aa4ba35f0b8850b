/*
 * Keeps the code of a shader and hands out one program for each set of features. GetProgram asks
 * for a program at first use and remembers its pointer, so later calls only look it up.
 */
#include "engine/graphics/Shader.h"

#include "engine/core/Frame.h"

namespace Engine {
namespace {

constexpr const char* PlainShaderCode = "vec4 Shade() { return Picture() * tint; }";

}  // namespace

Ref<Shader> Shader::Create(std::string code) {
  Ref<Shader> shader = MakeAsset<Shader>();
  shader->_code = std::move(code);
  return shader;
}

Ref<Shader> Shader::GetPlain() {
  static Ref<Shader> plain;
  if (!plain) plain = Create(PlainShaderCode);
  return plain;
}

PropertyBlock& Shader::GetGlobals() {
  static PropertyBlock globals;
  return globals;
}

const GpuProgram& Shader::GetProgram(unsigned features) {
  // Only the shared plain shader goes without this flag. One that has fallen back to the plain
  // code still carries it.
  if (this != GetPlain().Get()) features |= WithOwnCode;
  const GpuProgram*& program = _programs.at(features);
  if (program) return *program;

  try {
    program = &GpuProgram::Get(_code, features);
  } catch (const ArgumentError& error) {
    ReportDamage(error.what());
    // Replaces the code for good, so variants asked for later start from the plain code and the
    // failure isn't reported again.
    UseStandIn();
    program = &GpuProgram::Get(_code, features);
  }
  return *program;
}

bool Shader::UseStandIn() {
  _code = PlainShaderCode;
  return true;
}

ON_RESET(Engine, [] { Shader::GetGlobals().Clear(); })
REGISTER(Shader)

}  // namespace Engine
