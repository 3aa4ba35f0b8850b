uniform sampler2D _PaintTex, _FaceMaskTex;

vec4 Shade() { return texture(_PaintTex, uv) * texture(_FaceMaskTex, uv).a * tint; }
