// Adds its colour to what lies below, as light does.
vec4 Shade(vec4 color, vec2 uv) {
    return vec4((texture2D(picture, uv) * color).rgb, 0.0);
}
