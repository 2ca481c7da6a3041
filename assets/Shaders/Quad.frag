precision highp sampler2DArray;
uniform sampler2D picture;
uniform sampler2DArray masks;
in vec4 vColor;
in vec4 vBorderColor;
in vec3 vPart;
in vec2 vInside;
in vec2 vFill;
in vec2 vWindow;
flat in vec4 vShape;
flat in vec2 vManner;
flat in vec2 vFillManner;
flat in vec2 vWindowSize;
out vec4 result;

// The signed distance from the edge of a rounded rectangle, negative inside.
float distanceTo(vec2 halfSize, float radius, vec2 point) {
    vec2 beyond = abs(point) - halfSize + radius;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}

// The fraction of a pixel that lies inside an edge at that distance.
float cover(float edge, float pixel) { return clamp(0.5 - edge / pixel, 0.0, 1.0); }

#ifdef UPSCALED
uniform sampler2D depths;
uniform vec2 depthScale;

// Uses the farthest of the four texels around the pixel, so that a sign does not z-fight with the wall behind it.
bool isOccluded() {
    vec2 at = gl_FragCoord.xy * depthScale - 0.5;
    ivec2 low = max(ivec2(floor(at)), 0), high = min(ivec2(floor(at)) + 1, textureSize(depths, 0) - 1);
    float lower = max(texelFetch(depths, low, 0).x, texelFetch(depths, ivec2(high.x, low.y), 0).x);
    float upper = max(texelFetch(depths, high, 0).x, texelFetch(depths, ivec2(low.x, high.y), 0).x);
    return gl_FragCoord.z > max(lower, upper);
}
#else
bool isOccluded() { return false; }
#endif

void main() {
    vec2 acrossX = dFdx(vPart.xy), acrossY = dFdy(vPart.xy);
    vec2 pixel = max(fwidth(vInside), vec2(1e-5)), windowPixel = max(fwidth(vWindow), vec2(1e-5));
    vec4 color = vColor;
    bool isClockwise = vFillManner.y > 0.5;
    float missing = 1.0 - vFillManner.x;

    if (vManner.x > 1.5) {
        color.a *= textureLod(masks, vPart, 0.0).r;
    } else {
        float edge = distanceTo(vShape.xy, vShape.z, vInside);
        // A partly filled shape keeps its round end.
        if (missing > 0.0 && !isClockwise) edge = max(edge, distanceTo(vShape.xy, vShape.z, vInside + vec2(missing * 2.0 * vShape.x, 0.0)));
        float width = (pixel.x + pixel.y) * 0.5, soft = vManner.y;
        if (vShape.w > 0.0) color = mix(vBorderColor, color, cover(edge + vShape.w, width));
        color.a *= soft > 0.0 ? 1.0 - smoothstep(-soft, soft, edge) : cover(edge, width);
        if (vManner.x > 0.5) color *= textureGrad(picture, vPart.xy, acrossX, acrossY);
    }

    if (isClockwise) {
        float turn = fract(atan(vFill.x, vFill.y) / 6.2831853);
        float width = pixel.x / (6.2831853 * max(length(vFill), 1e-3));
        if (missing > 0.0) color.a *= cover(turn - vFillManner.x, width) * cover(-turn, width);
    } else if (vManner.x > 1.5) {
        color.a *= cover(vFill.x, pixel.x);
    }
    if (vWindowSize.x > 0.0) {
        vec2 beyond = abs(vWindow) - vWindowSize;
        color.a *= cover(beyond.x, windowPixel.x) * cover(beyond.y, windowPixel.y);
    }
    if (color.a <= 0.0 || isOccluded()) discard;
    result = color;
}
