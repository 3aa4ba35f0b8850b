uniform sampler2D _TintTex;
uniform vec4 _TintTex_ST;

// A picture in the colours of a pattern.
vec4 Shade() { return Picture() * texture(_TintTex, uv * _TintTex_ST.xy + _TintTex_ST.zw) * tint; }
