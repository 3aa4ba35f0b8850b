uniform float _Shine;       // from 0 to 1, once past
uniform vec4 _ShineColor;

// Slanting bands of light pass, 8 units apart, wherever the picture stands.
vec4 Shade() {
  vec4 picture = Picture() * tint;
  float place = fract((world.x + 0.5 * world.y) / 8.0 - _Shine);
  float band = smoothstep(0.0, 0.08, place) - smoothstep(0.08, 0.16, place);
  return vec4(mix(picture.rgb, _ShineColor.rgb * picture.a, 3.2 * band * _Shine * (1.0 - _Shine)), picture.a);
}
