uniform sampler2D _MaskTex;
uniform mat4 _LocalToMaskUVMatrix;  // from the sticker's own space, where it is a square of one unit

// Shows only where it can be painted in.
vec4 Shade() {
  vec2 place = (_LocalToMaskUVMatrix * vec4(uv - 0.5, 0.0, 1.0)).xy;
  return Picture() * tint * texture(_MaskTex, place).a;
}
