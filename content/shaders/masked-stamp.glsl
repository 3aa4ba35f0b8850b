uniform sampler2D _FaceMaskTex;
uniform vec4 _CanvasSize;  // in pixels

// A picture that is painted only where the mask lets it.
vec4 Shade() { return Picture() * tint * texture(_FaceMaskTex, world / _CanvasSize.xy).a; }
