uniform sampler2D _BrushTex, _RevealTex;
uniform vec4 _CanvasSize;  // in pixels

// One dab of a brush that uncovers a picture, which lies over all that is painted on.
vec4 Shade() { return texture(_RevealTex, world / _CanvasSize.xy) * texture(_BrushTex, uv).a * tint; }
