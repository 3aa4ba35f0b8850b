// Cuts a disc out of a whole texture, a little paler towards its edge.
vec4 Shade() {
  float radius = 2.0 * length(uv - 0.5);
  vec3 colour = mix(Picture().rgb, vec3(0.81, 0.94, 0.98), 0.5 * smoothstep(0.7, 1.0, radius));
  return vec4(colour, 1.0) * (1.0 - smoothstep(0.97, 1.0, radius)) * tint;
}
