// A quad of the interface: a shape, a part of a texture, or a glyph. QuadBatch.cpp has its vertices.
uniform mat4 toPicture;
layout(location = 0) in vec3 place;
layout(location = 1) in vec4 color;
layout(location = 2) in vec4 borderColor;
layout(location = 3) in vec3 part;    // of the texture, or of a page of masks
layout(location = 4) in vec2 inside;  // from the middle of the shape
layout(location = 5) in vec4 shape;   // half its size, its radius, its border
layout(location = 6) in vec2 manner;  // kind, softness
layout(location = 7) in vec4 fill;    // from the middle of the whole, how much shows, whether clockwise
layout(location = 8) in vec4 window;  // where it lies in the clipping window, and half of that one's size
out vec4 vColor;
out vec4 vBorderColor;
out vec3 vPart;
out vec2 vInside;
out vec2 vFill;
out vec2 vWindow;
flat out vec4 vShape;
flat out vec2 vManner;
flat out vec2 vFillManner;
flat out vec2 vWindowSize;
void main() {
    gl_Position = toPicture * vec4(place, 1.0);
    vColor = color;
    vBorderColor = borderColor;
    vPart = part;
    vInside = inside;
    vShape = shape;
    vManner = manner;
    vFill = fill.xy;
    vFillManner = fill.zw;
    vWindow = window.xy;
    vWindowSize = window.zw;
}
