// Lies over the whole picture and shows only where something hides: air that trembles a little, and a gleam that
// passes through it every few seconds, from the lower left to the upper right.
vec4 Shade(vec4 color, vec2 uv) {
    vec2 place = uv * vec2(16.0, 9.0);
    float wave = sin(place.x * 2.1 + time * 0.8 + 1.7 * sin(place.y * 1.9 - time * 0.5));
    float ripple = pow(0.5 + 0.5 * sin(place.y * 3.3 + 2.0 * wave + time), 4.0);
    float way = fract((place.x - place.y) / 25.0 + 0.01 * wave - time / 7.0);
    float gleam = smoothstep(0.86, 0.96, way) * (1.0 - smoothstep(0.96, 1.0, way));
    vec3 light = vec3(0.62, 0.55, 1.0) * (0.05 + 0.1 * ripple) + vec3(1.0, 0.86, 0.6) * 0.45 * gleam;
    return vec4(light * color.rgb * color.a, 0.0);
}
