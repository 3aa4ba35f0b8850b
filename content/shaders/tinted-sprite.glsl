uniform sampler2D _TintTex;
uniform vec4 _TintTex_ST;

// A picture in the colours of a pattern, if it has one.
vec4 Shade() {
  vec4 pattern = texture(_TintTex, uv * _TintTex_ST.xy + _TintTex_ST.zw);
  return Picture() * (textureSize(_TintTex, 0).x > 1 ? pattern : vec4(1.0)) * tint;
}
