// Transforms the vertices of instanced and skinned meshes.
layout(location = 0) in vec3 place;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 part;   // the texture coordinates
layout(location = 4) in vec4 bones;
layout(location = 5) in vec4 parts;  // the weights of the bones
out vec3 vPlace;
out vec3 vNormal;
out vec4 vColor;
out vec2 vPart;
#ifdef WRAPPED
out vec3 vOwnPlace;
out vec3 vOwnNormal;
#ifdef DECAL
uniform vec3 middle, size;  // of the mesh
flat out vec3 vDecals;      // how many pictures have room along each axis
#endif
#endif
#ifdef HOLED
flat out vec4 vOpening;
#endif
#ifndef SHADOW
flat out vec4 vColors[COLORS];
#endif

// The texel table. It begins with the records of all instances: their transform, their skin and their colors. Then follows a list with the first
// row of each record, in drawing order.
uniform sampler2D things;
uniform int first;  // the index of the first instance in that list

vec4 thing(int index) { return texelFetch(things, ivec2(index & 1023, index >> 10), 0); }

#ifdef SHADOW
uniform int sunMap;
#endif

#ifdef SKINNED
uniform sampler2D shapes;  // the displacements of each vertex and its normal, for one blend shape after the other
uniform int vertexCount;

vec3 shapeOf(int index) { return texelFetch(shapes, ivec2(index & 1023, index >> 10), 0).xyz; }
#endif

void main() {
    int number = first + gl_InstanceID;
    int own = int(thing(number >> 2)[number & 3]);
    vec4 x = thing(own), y = thing(own + 1), z = thing(own + 2);
    vec3 point = place;
    vec3 direction = normal.xyz;
#ifdef SKINNED
    vec4 skin = thing(own + 3);  // the first row of its bones, that of its blend shapes, and the number of those
    for (int i = 0; i < int(skin.z); ++i) {
        vec4 shape = thing(int(skin.y) + i);
        int move = (int(shape.x) * vertexCount + gl_VertexID) * 2;
        point += shapeOf(move) * shape.y;
        direction += shapeOf(move + 1) * shape.y;
    }
    x = y = z = vec4(0.0);
    vec4 shares = parts / dot(parts, vec4(1.0));  // their sum is not exactly 1, which would shift vertices by metres far from the origin
    vec4 next = bones;
    do {  // most vertices follow a single bone
        int bone = int(skin.x) + int(next.x) * 3;
        x += thing(bone) * shares.x;
        y += thing(bone + 1) * shares.x;
        z += thing(bone + 2) * shares.x;
        next = next.yzww;
        shares = vec4(shares.yzw, 0.0);
    } while (dot(shares, vec4(1.0)) > 0.0);
#endif
    vPlace = vec3(dot(x, vec4(point, 1.0)), dot(y, vec4(point, 1.0)), dot(z, vec4(point, 1.0)));
#ifdef SHADOW
    vec4 onPlane = toSun * vec4(vPlace, 1.0);
    gl_Position = vec4((onPlane.xy - sunMaps[sunMap].xy) / sunMaps[sunMap].z, onPlane.z, 1.0);
#else
    gl_Position = view * vec4(vPlace, 1.0);
#endif

    // The cofactor matrix, which keeps normals perpendicular to surfaces when the scale is non-uniform or mirrored.
    vec3 normalX = cross(y.xyz, z.xyz), normalY = cross(z.xyz, x.xyz), normalZ = cross(x.xyz, y.xyz);
    vNormal = normalize(vec3(dot(normalX, direction), dot(normalY, direction), dot(normalZ, direction)) * sign(dot(x.xyz, normalX)));
#ifdef HOLED
    vOpening = thing(own + 3);
#endif
    vColor = color;
    vPart = part;
#ifdef WRAPPED
    vec3 scale = vec3(1.0);
#ifndef SKINNED  // the pattern of clothes keeps its size also where panels show a large avatar
    scale = vec3(length(vec3(x.x, y.x, z.x)), length(vec3(x.y, y.y, z.y)), length(vec3(x.z, y.z, z.z)));
#endif
    vOwnPlace = place * scale;
#ifdef DECAL  // only the empty margins of pictures may lie beyond the edge
    vec3 room = size * scale;
    vDecals = max(floor(room + 0.3), step(0.5, room));
    vOwnPlace += vDecals * 0.5 - middle * scale;
#endif
    vOwnNormal = normal.xyz;
#endif
#ifdef DYED
    vColor = vec4(dyed(color.rgb, thing(own + 5).rgb, thing(own + 6).rgb, thing(own + 7).rgb), color.a) * thing(own + 4);
#elif !defined(SHADOW)
    for (int i = 0; i < COLORS; ++i) vColors[i] = thing(own + 4 + i);
#endif
}
