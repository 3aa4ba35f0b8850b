uniform vec4 _StripeColor;
uniform float _StripesPerUnit;

// The stripes belong to the world: a thing that is carried moves through them.
vec4 Shade() {
  vec4 picture = Picture() * tint;
  float wave = abs(fract((world.x + world.y) * _StripesPerUnit) - 0.5);
  float stripe = smoothstep(0.22, 0.28, wave) * _StripeColor.a;
  return vec4(mix(picture.rgb, _StripeColor.rgb * picture.a, stripe), picture.a);
}
