// Draws the picture in the widget's colour alone, darker where the picture is and nearly white where it is
// lightest. _Darkest is what becomes of black, so that dark things stay readable.
// The colour gets purer, and red leans towards rose: else colour-blind players take it for yellow.
vec4 Shade(vec4 color, vec2 uv) {
    vec4 shown = texture2D(picture, uv);
    float brightness = dot(shown.rgb, vec3(0.3, 0.59, 0.11)) / max(shown.a, 0.001);
    vec3 pure = smoothstep(0.0, 1.0, color.rgb / max(color.a, 0.001));
    pure.b += 0.3 * max(pure.r - pure.g, 0.0);
    vec3 tone = mix(pure, vec3(1.0), 0.3 * brightness * brightness);
    return vec4(tone * mix(_Darkest, 1.0, brightness) * shown.a * color.a, shown.a * color.a);
}
