uniform sampler2D solid;
uniform sampler2D darkening;
uniform sampler2D nearest;
uniform sampler2D behind;
uniform vec4 smoothing;     // half a pixel of the darkening, or 0

in vec2 place;
out vec4 result;

// However many see-through things lie behind the nearest, together they cover no more than this.
const float MostBehind = 0.5;

// Layers larger than the picture are averaged by the sampler: that is the antialiasing.
void main()
{
    result = texture(solid, place);
#ifdef DARKENING
    float light = texture(darkening, place + smoothing.xy).r;
    vec3 hue = result.rgb / max(max(result.r, result.g), max(result.b, 1e-3));
    result.rgb *= sqrt(light) * mix(hue, vec3(1.0), 0.45 + 0.55 * light);
#endif
#ifdef BEHIND
    vec4 further = texture(behind, place) * MostBehind;
    result = further + result * (1.0 - further.a);
#endif
#ifdef NEAREST
    vec4 front = texture(nearest, place);
    result = front + result * (1.0 - front.a);
#endif
}
