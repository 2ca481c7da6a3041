// Draws another picture, blurred by a number of pixels.
in vec2 vPart;
out vec4 result;
uniform sampler2D picture;

#ifdef BLURRED
uniform float blur;
void main() {
    vec2 pixel = blur / vec2(textureSize(picture, 0));
    float level = max(log2(blur) - 1.0, 0.0);
    vec4 sum = vec4(0.0);
    for (int i = -2; i <= 2; ++i)
        for (int j = -2; j <= 2; ++j) sum += textureLod(picture, vPart + vec2(i, j) * pixel * 0.4, level);
    result = sum / 25.0;
}
#elif defined(GLOWING)
// Extracts the emitted light for the bloom, at a quarter of the resolution.
void main() {
    vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; ++i) {
        vec4 near = texture(picture, vPart + (vec2(i & 1, i >> 1) * 2.0 - 1.0) * pixel);
        sum += toLinear(near.rgb) * (1.0 - near.a);
    }
    result = vec4(sum * 0.24, 1.0);
}
#elif defined(SMOOTHED)
// FXAA: blurs along edges, which hides their steps. Four samples give the direction of the edge.
uniform sampler2D depths;

float lightOf(vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }
float lightAt(ivec2 place) { return lightOf(texelFetch(picture, place, 0).rgb); }

void main() {
    ivec2 size = textureSize(picture, 0), place = ivec2(gl_FragCoord.xy), low = max(place - 1, 0), high = min(place + 1, size - 1);
    vec3 own = texelFetch(picture, place, 0).rgb;
    vec4 corners = vec4(lightAt(low), lightAt(ivec2(high.x, low.y)), lightAt(ivec2(low.x, high.y)), lightAt(high));
    float middle = lightOf(own);
    float darkest = min(middle, min(min(corners.x, corners.y), min(corners.z, corners.w)));
    float brightest = max(middle, max(max(corners.x, corners.y), max(corners.z, corners.w)));
    vec2 along = vec2(corners.z + corners.w - corners.x - corners.y, corners.x + corners.z - corners.y - corners.w);
    float least = max(dot(corners, vec4(0.03125)), 0.0078);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + least), -8.0, 8.0) / vec2(size);
    vec3 near = 0.5 * (texture(picture, vPart - along / 6.0).rgb + texture(picture, vPart + along / 6.0).rgb);
    vec3 far = 0.5 * near + 0.25 * (texture(picture, vPart - along * 0.5).rgb + texture(picture, vPart + along * 0.5).rgb);
    float light = lightOf(far);
    result = vec4(light < darkest || light > brightest ? near : far, 1.0);
    gl_FragDepth = texelFetch(depths, place, 0).x;
}
#elif defined(UPSCALED)
// Edge-directed upscaling (as in EASU): weights the twelve nearest pixels by a Lanczos window that is stretched along the edge.
vec2 toEdge = vec2(0.0);
float edge = 0.0;

float lightOf(vec3 color) { return color.g + 0.5 * (color.r + color.b); }

void look(float share, float middle, float left, float right, float below, float above) {
    vec2 slope = vec2(right - left, above - below);
    vec2 steepest = max(max(abs(vec2(right, above) - middle), abs(middle - vec2(left, below))), 1e-4);
    vec2 straight = min(abs(slope) / steepest, 1.0);
    toEdge += slope * share;
    edge += dot(straight, straight) * share;
}

void main() {
    const ivec2 PLACES[12] = ivec2[](ivec2(0, -1), ivec2(1, -1), ivec2(-1, 0), ivec2(0, 0), ivec2(1, 0), ivec2(2, 0), ivec2(-1, 1), ivec2(0, 1), ivec2(1, 1), ivec2(2, 1),
                                     ivec2(0, 2), ivec2(1, 2));
    ivec2 last = textureSize(picture, 0) - 1;
    vec2 at = vPart * vec2(last + 1) - 0.5, corner = floor(at), part = at - corner;
    vec3 colors[12];
    float lights[12];
    for (int i = 0; i < 12; ++i) {
        colors[i] = texelFetch(picture, clamp(ivec2(corner) + PLACES[i], ivec2(0), last), 0).rgb;
        lights[i] = lightOf(colors[i]);
    }
    look((1.0 - part.x) * (1.0 - part.y), lights[3], lights[2], lights[4], lights[0], lights[7]);
    look(part.x * (1.0 - part.y), lights[4], lights[3], lights[5], lights[1], lights[8]);
    look((1.0 - part.x) * part.y, lights[7], lights[6], lights[8], lights[3], lights[10]);
    look(part.x * part.y, lights[8], lights[7], lights[9], lights[4], lights[11]);

    float steep = length(toEdge);
    vec2 across = steep < 0.005 ? vec2(1.0, 0.0) : toEdge / steep;
    edge *= 0.5 * edge * 0.5;
    vec2 stretch = vec2(1.0 + (1.0 / max(abs(across.x), abs(across.y)) - 1.0) * edge, 1.0 - 0.5 * edge);
    stretch *= stretch;
    // The quadratic form that gives the squared length of a way, turned to the edge and stretched.
    vec3 form = vec3(dot(across * across, stretch), dot(across * across, stretch.yx), 2.0 * across.x * across.y * (stretch.x - stretch.y));
    float lobe = 0.5 - 0.29 * edge;
    vec4 sum = vec4(0.0);
    for (int i = 0; i < 12; ++i) {
        vec2 way = vec2(PLACES[i]) - part;
        float range = min(dot(form, vec3(way * way, way.x * way.y)), 1.0 / lobe), window = lobe * range - 1.0;
        sum += vec4(colors[i], 1.0) * ((range - 1.0) * (0.25 * range - 1.0) * window * window);
    }
    vec3 least = min(min(colors[3], colors[4]), min(colors[7], colors[8])), most = max(max(colors[3], colors[4]), max(colors[7], colors[8]));
    result = vec4(clamp(sum.rgb / sum.a, least, most), 1.0);
}
#elif defined(DEPTH)
void main() { gl_FragDepth = texelFetch(picture, ivec2(gl_FragCoord.xy), 0).x; }
#else
void main() { result = texture(picture, vPart); }
#endif
