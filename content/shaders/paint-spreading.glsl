uniform vec4 _ViewInWorld;        // its lower left corner, and its size
uniform vec4 _ScreenSpaceOrigin;  // where the new paint begins, from 0 to 1 across the view
uniform float _Progress;          // 0 is all old, 1 all new

uniform vec4 _OldColor, _OldTex_ST, _NewColor, _NewTex_ST;
uniform sampler2D _OldTex, _NewTex;

const float FarthestCorner = 25.0;  // units, on the widest screen

vec4 Paint(sampler2D pattern, vec4 place, vec4 color) {
  vec2 size = vec2(textureSize(pattern, 0));
  return size.x > 1.0 ? texture(pattern, uv * place.xy + place.zw) : color;
}

// A blob with a wavy rim.
vec4 Shade() {
  vec2 offset = world - _ViewInWorld.xy - _ScreenSpaceOrigin.xy * _ViewInWorld.zw;
  float wave = 1.0 + 0.05 * sin(5.0 * atan(offset.y, offset.x)) + 0.03 * sin(8.0 * atan(offset.y, offset.x) + 1.0);
  float inside = _Progress * FarthestCorner * 1.1 * wave - length(offset);
  float share = clamp(inside / fwidth(length(offset)) + 0.5, 0.0, 1.0) * step(0.0001, _Progress);
  return mix(Paint(_OldTex, _OldTex_ST, _OldColor), Paint(_NewTex, _NewTex_ST, _NewColor), share) * tint;
}
