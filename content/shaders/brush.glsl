uniform sampler2D _BrushTex;

// One dab of a brush.
vec4 Shade() { return texture(_BrushTex, uv) * tint; }
