// Takes the colours away: 0 shows the picture as it is, 1 in greys.
vec4 Shade(vec4 color, vec2 uv) {
    vec4 shown = texture2D(picture, uv) * color;
    float brightness = dot(shown.rgb, vec3(0.3, 0.59, 0.11));
    return vec4(mix(shown.rgb, vec3(brightness), _Strength), shown.a);
}
