// A line on its way from left to right, with a bright tip: 0 shows nothing, 1 all of it.
vec4 Shade(vec4 color, vec2 uv) {
    vec4 shown = texture2D(picture, uv) * color;
    float ahead = uv.x - _Line * 1.05;
    float tip = smoothstep(-0.12, 0.0, ahead) * step(_Line, 0.99);
    return (shown + vec4(shown.a * tip * vec3(0.5), 0.0)) * (1.0 - smoothstep(-0.015, 0.0, ahead));
}
