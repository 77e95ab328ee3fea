// Draws the picture in the widget's colour alone, darker where the picture is and nearly white where it is
// lightest. _Darkest is what becomes of black, so that dark things stay readable.
vec4 Shade(vec4 color, vec2 uv) {
    vec4 shown = texture2D(picture, uv);
    float brightness = dot(shown.rgb, vec3(0.3, 0.59, 0.11)) / max(shown.a, 0.001);
    vec3 tone = mix(color.rgb, vec3(color.a), 0.6 * brightness * brightness);
    return vec4(tone * mix(_Darkest, 1.0, brightness) * shown.a, shown.a * color.a);
}
