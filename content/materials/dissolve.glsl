// Paper that crumbles into dust of light, from above: 0 shows all of it, 1 nothing. The dust rises where the paper
// was, twinkles, and thins out; a few grains hang in the air until the very end.
float Hash(vec2 p) {
    p = fract(p * vec2(0.1031, 0.1030));
    p += dot(p, p.yx + 33.33);
    return fract((p.x + p.y) * p.x * 13.7);
}
float Noise(vec2 p) {
    vec2 cell = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(Hash(cell), Hash(cell + vec2(1, 0)), f.x),
               mix(Hash(cell + vec2(0, 1)), Hash(cell + vec2(1, 1)), f.x), f.y);
}

vec4 Shade(vec4 color, vec2 uv) {
    vec4 shown = texture2D(picture, uv) * color;
    if (_DissolveBlend <= 0.0 || shown.a <= 0.0) return shown;

    // How far a place is from turning into dust. Things of different colours crumble in different ways.
    vec2 grainOfPaper = uv + color.rg * 31.0;
    float strength = 0.45 * Noise(grainOfPaper * 6.0) + 0.15 * Noise(grainOfPaper * 21.0) + 0.4 * uv.y;
    float edge = strength - mix(0.05, 1.0, _DissolveBlend);
    float paper = smoothstep(0.0, 0.02, edge);
    vec3 gold = vec3(1.0, 0.76, 0.4);
    vec3 glowing = mix(gold * 1.2 * shown.a, shown.rgb, smoothstep(0.0, 0.12, edge));

    // The grains lie on a grid that drifts upwards, each with a place and a rhythm of its own.
    vec2 air = uv * 17.0 + vec2(0.5 * sin(time * 0.7 + uv.y * 6.0), time * 1.1);
    float seed = Hash(floor(air));
    vec2 middle = 0.3 + 0.4 * fract(vec2(seed * 17.0, seed * 41.0));
    float grain = (1.0 - smoothstep(0.05, 0.32, length(fract(air) - middle))) * step(0.45, seed);
    grain *= 0.55 + 0.45 * sin(time * (2.0 + 3.0 * seed) + seed * 40.0);
    float density = max(smoothstep(-0.4, 0.0, edge), 0.22) * (1.0 - smoothstep(0.93, 1.0, _DissolveBlend));
    vec3 dust = mix(gold, vec3(1.0, 0.95, 0.85), grain) * grain * density;
    return vec4(mix(dust * shown.a, glowing, paper), shown.a * paper);
}
