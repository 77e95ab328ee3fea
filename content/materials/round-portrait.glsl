// The head of a half figure of 800 x 1080, cut out as a circle of 520 around (415, 350).
vec4 Shade(vec4 color, vec2 uv) {
    float distance = length((uv * vec2(800.0, 1080.0) - vec2(415.0, 350.0)) / 260.0);
    return texture2D(picture, uv) * color * (1.0 - smoothstep(1.0 - _Edge, 1.0, distance));
}
