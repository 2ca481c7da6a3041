// One triangle that covers the whole picture, behind everything else.
uniform mat4 toDirection;  // from the picture to the world, as seen from the camera
out vec3 vDirection;
void main() {
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    gl_Position = vec4(corner, 1.0, 1.0);
    vDirection = mat3(toDirection) * vec3(corner, 1.0);
}
