// Lighting: the sun with its shadows, and ambient light from the sky.
uniform highp sampler2DShadow shadowMap;  // all cascades side by side
uniform sampler2D noise;

// The sunlight that one shadow map lets through: a 5 by 5 filter whose center has the greatest weight. Each of its nine bilinear samples covers
// four texels, and lies between them according to their weights. If the corners and the center agree, as they do nearly everywhere, the others are
// skipped.
float sunInMap(int number, vec3 place, vec3 normal) {
    vec4 map = number == 0 ? sunMaps[0] : number == 1 ? sunMaps[1] : sunMaps[2];
    float pixel = shadows.y;
    vec3 at = (toSun * vec4(place + normal * (map.z * pixel * 4.0), 1.0)).xyz;
    vec2 pixels = ((at.xy - map.xy) / map.z * 0.5 + 0.5) / pixel + 0.5;
    vec2 corner = floor(pixels), part = pixels - corner;
    vec3 shareX = vec3(4.0 - 3.0 * part.x, 7.0, 1.0 + 3.0 * part.x), shareY = vec3(4.0 - 3.0 * part.y, 7.0, 1.0 + 3.0 * part.y);
    vec3 x = vec3((3.0 - 2.0 * part.x) / shareX.x - 2.5, (3.0 + part.x) / 7.0 - 0.5, part.x / shareX.z + 1.5) + corner.x;
    vec3 y = vec3((3.0 - 2.0 * part.y) / shareY.x - 2.5, (3.0 + part.y) / 7.0 - 0.5, part.y / shareY.z + 1.5) + corner.y;
    x = (x * pixel + float(number)) / 3.0;
    y *= pixel;
    float depth = at.z * 0.5 + 0.5;

    vec4 besideX = x.xzxz, besideY = y.xxzz, shares = shareX.xzxz * shareY.xxzz;  // the four corners first, and then the sides
    float sum = 49.0 * texture(shadowMap, vec3(x.y, y.y, depth)), done = 49.0;
    do {
        sum += dot(shares, vec4(texture(shadowMap, vec3(besideX.x, besideY.x, depth)), texture(shadowMap, vec3(besideX.y, besideY.y, depth)),
                                texture(shadowMap, vec3(besideX.z, besideY.z, depth)), texture(shadowMap, vec3(besideX.w, besideY.w, depth))));
        done += dot(shares, vec4(1.0));
        besideX = x.yyxz;
        besideY = y.xzyy;
        shares = 7.0 * vec4(shareY.xz, shareX.xz);
    } while (done < 143.0 && sum > 0.01 && sum < done - 0.01);
    return sum / done;
}

// The sunlight with soft shadows. Each cascade fades into the next one at its end, and the last one into full light.
float sunAt(vec3 place, vec3 normal) {
#ifdef SHADED
    int count = int(shadows.x);
    float range = dot(place - eye.xyz, forward.xyz);
    int map = range < sunMaps[0].w ? 0 : range < sunMaps[1].w ? 1 : 2;
    float sun = 0.0, left = 1.0;
    do {
        float reach = map == 0 ? sunMaps[0].w : map == 1 ? sunMaps[1].w : sunMaps[2].w;
        float fade = map < count ? smoothstep(0.8, 1.0, range / reach) : 1.0;
        sun += left * (1.0 - fade) * sunInMap(min(map, count - 1), place, normal);
        left *= fade;
        ++map;
    } while (left > 0.0 && map < count);
    return sun + left;
#else
    return 1.0;
#endif
}

// Lights a surface. Gloss runs from 0 for matte to 1 for polished.
vec3 lit(vec3 color, vec3 place, vec3 normal, float gloss, float metallic) {
    vec3 toEye = towardsEye(place);
    float facing = dot(normal, sunDirection.xyz);
    float sun = facing > -0.3 ? sunAt(place, normal) : 0.0;

    // Wrapped diffuse light, which also reaches a little beyond the terminator, as if it went through the surface.
    float direct = max((facing + 0.18) / 1.18, 0.0) * sun;
    vec3 filled = mix(groundLight.rgb, skyLight.rgb, normal.y * 0.5 + 0.5);
    vec3 base = toLinear(color);
    vec3 light = base * (1.0 - metallic * 0.85) * (sunLight.rgb * direct + filled);

    // Fresnel reflection of the sky, and specular light of the sun. Metal reflects its surroundings.
    float edge = 1.0 - max(dot(normal, toEye), 0.0);
    vec3 mirror = mix(vec3(1.0), base * 1.6, metallic);
    light += mirror * skyLight.rgb * edge * edge * edge * (0.12 + 0.35 * gloss) * (0.5 + 0.5 * normal.y);
#ifdef METAL
    {
        vec3 direction = reflect(-toEye, normal);
        vec3 sky = toLinear(skyAt(vec3(direction.x, abs(direction.y), direction.z)));
        sky = mix(sky, vec3(dot(sky, vec3(0.4))), 0.7);
        vec3 around = mix(groundLight.rgb * 1.5 + sunLight.rgb * 0.12, sky * 1.2, smoothstep(-0.25, 0.2, direction.y));
        light += mirror * around * metallic * (0.55 + 0.45 * edge);
    }
#endif
    float shine = max(dot(normal, normalize(sunDirection.xyz + toEye)), 0.0);
    light += mirror * sunLight.rgb * sun * gloss * pow(shine, 8.0 + gloss * 90.0) * (0.12 + gloss * 0.6);
    return toSeen(light);
}
