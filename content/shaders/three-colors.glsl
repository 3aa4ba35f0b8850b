// The picture's red, green and blue say how much of each colour there is.
uniform vec4 _Color0;
uniform vec4 _Color1;
uniform vec4 _Color2;

vec4 Shade() {
  vec4 shares = Picture();
  return vec4(shares.r * _Color0.rgb + shares.g * _Color1.rgb + shares.b * _Color2.rgb, shares.a) * tint;
}
