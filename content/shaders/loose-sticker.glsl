uniform sampler2D _MaskTex;
uniform mat4 _LocalToMaskUVMatrix;  // from the sticker's own space, where it is a square of one unit
uniform float _ShownBeside;         // how much is seen where it can't be painted in

vec4 Shade() {
  vec2 place = (_LocalToMaskUVMatrix * vec4(uv - 0.5, 0.0, 1.0)).xy;
  return Picture() * tint * max(texture(_MaskTex, place).a, _ShownBeside);
}
