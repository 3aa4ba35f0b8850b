uniform sampler2D _MaskTex, _OverlayTex;

// Paint with a garment's folds above it, within its outline.
vec4 Shade() {
  vec4 folds = texture(_OverlayTex, uv);
  return (folds + Picture() * (1.0 - folds.a)) * texture(_MaskTex, uv).a * tint;
}
