uniform sampler2D solid;
uniform sampler2D darkening;
uniform sampler2D nearest;
uniform sampler2D behind;
uniform vec4 blend;     // half a pixel of the darkening or 0, the most that the layer behind may cover

in vec2 place;
out vec4 result;

// Layers larger than the picture are averaged by the sampler: that is the antialiasing.
vec4 colorOf(sampler2D layer)
{
#ifdef SAME_SIZE
    return texelFetch(layer, ivec2(gl_FragCoord.xy), 0);
#else
    return texture(layer, place);
#endif
}

void main()
{
    result = colorOf(solid);
#ifdef DARKENING
    float light = texture(darkening, place + blend.xy).r;
    vec3 hue = result.rgb / max(max(result.r, result.g), max(result.b, 1e-3));
    result.rgb *= sqrt(light) * mix(hue, vec3(1.0), 0.45 + 0.55 * light);
#endif
#ifdef BEHIND
    vec4 further = colorOf(behind);
    further *= mix(1.0, blend.z, further.a);
    result = further + result * (1.0 - further.a);
#endif
#ifdef NEAREST
    vec4 front = colorOf(nearest);
    result = front + result * (1.0 - front.a);
#endif
}
