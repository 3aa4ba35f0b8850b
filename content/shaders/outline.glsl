// A silhouette that is a little larger than its picture.
vec4 Shade() { return tint * Coverage(1.6); }
