// For videos, which have no transparency of their own: the darker a place is, the more shines through.
vec4 Shade(vec4 color, vec2 uv) {
    vec4 shown = texture2D(picture, uv);
    float light = max(shown.r, max(shown.g, shown.b));
    return color * vec4(shown.rgb, smoothstep(0.03, 1.0, light));
}
