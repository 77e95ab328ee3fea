// Bends a picture like the air above a fire: 0 leaves it as it is. _Magnitude is for a short blow, in parts of the
// picture's width; _Slider for a haze that stays, 0 to 1. Its edges keep their place.
vec4 Shade(vec4 color, vec2 uv) {
    vec2 wave = vec2(sin(uv.y * 34.0 + time * 5.0) + 0.5 * sin(uv.y * 71.0 - time * 7.0), sin(uv.x * 23.0 + time * 4.0));
    vec2 inside = smoothstep(0.0, 0.06, uv) * smoothstep(0.0, 0.06, 1.0 - uv);
    float bend = (_Magnitude + 0.007 * _Slider) * inside.x * inside.y;
    return texture2D(picture, uv + bend * vec2(0.7, 0.35) * wave) * color;
}
