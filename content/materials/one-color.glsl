// Draws the picture in the widget's colour alone, darker where the picture is. _Darkest is what becomes of
// black, so that dark things stay readable.
vec4 Shade(vec4 color, vec2 uv) {
    vec4 shown = texture2D(picture, uv);
    float brightness = dot(shown.rgb, vec3(0.3, 0.59, 0.11));
    return vec4(color.rgb * mix(_Darkest * shown.a, shown.a, brightness / max(shown.a, 0.001)), shown.a * color.a);
}
