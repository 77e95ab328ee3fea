// Makes what is warm and bright in a picture shine, above all the light around it: 1 shows it as it is.
vec4 Shade(vec4 color, vec2 uv) {
    vec4 shown = texture2D(picture, uv) * color;
    float light = smoothstep(0.6, 1.0, shown.r / max(shown.a, 0.001)) * mix(1.0, 0.1, shown.a);
    return vec4(shown.rgb * (1.0 + (_Glow - 1.0) * light), shown.a);
}
