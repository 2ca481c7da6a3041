// A quad of the interface: a shape, a part of a texture, or a glyph. QuadBatch.cpp defines the vertex format.
uniform mat4 toPicture;
layout(location = 0) in vec3 place;
layout(location = 1) in vec4 color;
layout(location = 2) in vec4 borderColor;
layout(location = 3) in vec3 part;    // the texture coordinates, in a texture or in a page of the glyph atlas
layout(location = 4) in vec2 inside;  // relative to the center of the shape
layout(location = 5) in vec4 shape;   // half its width and height, its radius and its border
layout(location = 6) in vec2 manner;  // the kind of quad, and its softness
layout(location = 7) in vec4 fill;    // the offset from the center of the filled area, the filled fraction, and 1 for a radial fill
layout(location = 8) in vec4 window;  // the position in the clipping window, and half the size of that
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
