uniform float _DissolveAmount;

// It shrinks towards its middle with a wavy edge, 0.15 wide: whole at 0, gone at 1.15.
vec4 Shade() {
  float depth = 1.0 - length(uv * 2.0 - 1.0) * 0.8 + 0.05 * sin(world.x * 5.0) * sin(world.y * 11.0);
  return Picture() * tint * smoothstep(_DissolveAmount - 0.15, _DissolveAmount, clamp(depth, 0.0, 1.0));
}
