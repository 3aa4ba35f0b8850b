uniform vec4 _MainColor;
uniform vec4 _SecondaryColor;

// A grey picture: its base and shade take the main colour, its light the secondary one.
vec4 Shade() {
  vec4 picture = Picture();
  float grey = picture.r / max(picture.a, 0.001);
  vec3 body = _MainColor.rgb * mix(0.82, 1.0, smoothstep(0.38, 0.62, grey));
  return vec4(mix(body, _SecondaryColor.rgb, smoothstep(0.63, 0.87, grey)), 1.0) * picture.a * tint;
}
