// The picture's grey picks a colour between three.
uniform float _UseGradientMap;
uniform vec4 _MainColorDark;
uniform vec4 _MainColorMid;
uniform vec4 _MainColorBright;

vec4 Shade() {
  vec4 grey = Picture();
  float level = 2.0 * grey.g / max(grey.a, 0.001);
  vec4 mapped = mix(mix(_MainColorDark, _MainColorMid, min(level, 1.0)), _MainColorBright, max(level - 1.0, 0.0));
  return mix(grey, vec4(mapped.rgb, 1.0) * grey.a, _UseGradientMap) * tint;
}
