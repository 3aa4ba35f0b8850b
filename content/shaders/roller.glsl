uniform sampler2D _BrushTex, _PatternTex;
uniform mat4 _PixelToWorldMatrix;

// One dab of a roller. Its pattern lies still in the world, with 100 pixels for a unit.
vec4 Shade() {
  vec2 place = (_PixelToWorldMatrix * vec4(world, 0.0, 1.0)).xy * 100.0 / vec2(textureSize(_PatternTex, 0));
  return texture(_PatternTex, place) * texture(_BrushTex, uv).a * tint;
}
