// A solid thing that is warm inside: the brighter a face, the more of the glow shows in it.
vec4 Shade(vec4 color, vec2 uv) {
    float light = dot(color.rgb, vec3(0.4));
    vec3 warm = vec3(1.0, 0.72, 0.3) * (_Glow - 1.0) * (0.12 + 0.4 * light);
    return vec4(min(color.rgb + warm, 1.0), 1.0) * color.a;
}
