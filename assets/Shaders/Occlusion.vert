// One triangle that covers the whole picture.
uniform mat4 toDirection;  // from the picture to the world, as seen from the camera
out vec2 vPart;
void main() {
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    gl_Position = vec4(corner, 0.0, 1.0);
    vPart = corner * 0.5 + 0.5;
}
