uniform float _Turn;  // from 0 to 1, once round
uniform float FLASHING;

// Bands of colour wander over what is bright in the picture.
vec4 Shade() {
  vec4 picture = Picture() * tint;
  float phase = 6.2832 * (2.0 * _Turn + 0.9 * world.x + 0.35 * world.y + 3.0 * picture.g);
  vec3 colour = 0.8 + 0.2 * cos(phase + vec3(0.0, 2.1, 4.2));
  float share = FLASHING * smoothstep(0.6, 0.7, picture.g);
  return vec4(mix(picture.rgb, colour * picture.a, share), picture.a);
}
