uniform sampler2D _SourceTex;
uniform vec4 _SourceRect;      // where that lies in its own space: x, y, width, height
uniform mat4 _SamplingMatrix;  // from here to that space

// Shows what another drawing has at the same place.
vec4 Shade() {
  vec2 place = (_SamplingMatrix * vec4(uv, 0.0, 1.0)).xy;
  return texture(_SourceTex, (place - _SourceRect.xy) / _SourceRect.zw) * tint;
}
