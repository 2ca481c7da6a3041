// Builds the quadrilaterals of particles, trails and lines from the texel table.
uniform sampler2D things;
uniform int first;
out vec3 vPlace;
out vec4 vColor;
out vec2 vPart;

vec4 thing(int index) { return texelFetch(things, ivec2(index & 1023, index >> 10), 0); }

void main() {
    int own = first + gl_InstanceID * 6;
    int corner = gl_VertexID < 3 ? gl_VertexID : gl_VertexID == 3 ? 0 : gl_VertexID - 2;  // 0 1 2, 0 2 3
    float side = corner == 1 || corner == 2 ? 1.0 : -1.0;
    int end = corner >= 2 ? 1 : 0;
    vec4 middle = thing(own + end), direction = thing(own + 2 + end);
    vPlace = middle.xyz + direction.xyz * side;
    vPart = vec2(side * 0.5 + 0.5, middle.w);
    vColor = thing(own + 4 + end);
    gl_Position = view * vec4(vPlace, 1.0);
}
