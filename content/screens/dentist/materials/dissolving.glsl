uniform vec4 _DirtRotation, _DissolveRotation;  // cos, -sin, sin, cos
uniform float _DissolveAmount;                   // 0 is all dirty, 1 and the softness all clean
uniform float _DissolveSoftness;

vec2 Turn(vec2 place, vec4 rotation) { return vec2(dot(place, rotation.xy), dot(place, rotation.zw)); }

// Dirt in the shape of the tooth, and shaded like it. It goes in blots.
vec4 Shade() {
  vec4 tooth = Picture() * tint;
  vec3 dirt = texture(_SecondaryTex, Turn(secondUv, _DirtRotation)).rgb;
  vec2 place = 9.0 * Turn(secondUv, _DissolveRotation);
  float depth = 0.5 + 0.25 * sin(place.x + 1.3 * sin(place.y * 0.7)) + 0.25 * sin(1.2 * place.y + 1.6 * sin(place.x * 0.6));
  float share = smoothstep(_DissolveAmount - _DissolveSoftness, _DissolveAmount, depth);
  return vec4(dirt * tooth.rgb, tooth.a) * share;
}
