uniform vec4 baseColor;     // linear light and opacity
uniform vec4 mark;          // the colour that a tint pulls towards, and how far
uniform vec4 finish;        // saturation, gloss, contrast of the fibres, share of the key light
uniform vec4 lens;          // the pixel on the line of sight, 1 / focal length, darkness of the background
uniform sampler2D picture;
uniform sampler2D nearestDepth;

#ifdef LIT
in vec3 surfaceNormal;
#endif
#ifdef COLORS
in vec4 vertexColor;
#endif
#if defined(TEXTURE) || defined(FIBRES) || defined(REGIONS)
in vec2 surfacePlace;
#endif

out vec4 result;

const vec3 Key = vec3(-0.42, 0.56, 0.71);
const vec3 Halfway = normalize(Key + vec3(0.0, 0.0, 1.0));
const float KeyWrap = 0.38;
const float KeyStrength = 0.86;
const float Exposure = 1.1;
const vec3 Fill = vec3(0.86, -0.12, 0.50);
const vec3 FillLight = 0.10 * vec3(0.80, 0.95, 1.25);
const vec3 RimLight = 0.2 * vec3(0.62, 0.82, 1.0);
const vec3 Luminance = vec3(0.2126, 0.7152, 0.0722);

vec3 toScreen(vec3 light)
{
#ifdef LIT
    // Within two steps of the true curve above the darkest tones, at a fraction of a software renderer's time.
    vec3 root = sqrt(min(light, 1.0));
    return root * (1.14 - 0.14 * root);
#else
    return mix(1.055 * pow(max(light, 1e-5), vec3(1.0 / 2.4)) - 0.055, 12.92 * light, lessThan(light, vec3(0.0031308)));
#endif
}

vec3 toLight(vec3 shown)
{
    return mix(pow((shown + 0.055) / 1.055, vec3(2.4)), shown / 12.92, lessThan(shown, vec3(0.04045)));
}

#ifdef FIBRES
vec2 placePerPixel;

// Smooth waves from -1 to 1, of period 1.
vec4 waves(vec4 at)
{
    vec4 ramp = abs(2.0 * fract(at) - 1.0);
    return ramp * ramp * (6.0 - 4.0 * ramp) - 1.0;
}

// Waves whose lengths never fall into step make fibres of about 2.4 mm in bundles of about 7.
// Each fades out before it gets too fine for the pixels.
float fibres()
{
    const vec4 Across = vec4(0.395, -0.171, 0.131, 0.037);
    const vec4 Deep = vec4(0.149, 0.287, -0.067, 0.083);
    const vec4 PerMillimetre = sqrt(Across * Across + Deep * Deep);
    vec4 phase = surfacePlace.x * Across + surfacePlace.y * Deep;
    phase.xy += 0.45 * waves(phase.wzzw * 0.73).xy;
    return 0.5 * dot(waves(phase), clamp(2.0 - 4.0 * max(placePerPixel.x, placePerPixel.y) * PerMillimetre, 0.0, 1.0));
}
#endif

#ifdef REGIONS
uniform sampler2D regionMap;
uniform vec4 chosenRegion;  // a region's colour, and how much it covers
uniform vec4 formerRegion;
uniform vec4 otherRegions;

float same(vec3 one, vec3 other)
{
    vec3 apart = abs(one - other);
    return step(apart.r + apart.g + apart.b, 0.002);
}

// The four nearest texels vote, each by its nearness and by its depth within its region: for its colour and against the others.
// Gives the winning colour and its lead, which falls to 0 at the outline.
vec4 region()
{
    ivec2 last = textureSize(regionMap, 0) - 1;
    vec2 at = surfacePlace * vec2(last + 1) - 0.5;
    ivec2 low = clamp(ivec2(floor(at)), ivec2(0), last), high = clamp(ivec2(floor(at)) + 1, ivec2(0), last);
    vec4 a = texelFetch(regionMap, low, 0), b = texelFetch(regionMap, ivec2(high.x, low.y), 0);
    vec4 c = texelFetch(regionMap, ivec2(low.x, high.y), 0), d = texelFetch(regionMap, high, 0);
    vec2 far = fract(at), near = 1.0 - far;
    vec4 votes = vec4(a.a, b.a, c.a, d.a) * vec4(near.x * near.y, far.x * near.y, near.x * far.y, far.x * far.y);
    float ab = same(a.rgb, b.rgb), ac = same(a.rgb, c.rgb), ad = same(a.rgb, d.rgb);
    float bc = same(b.rgb, c.rgb), bd = same(b.rgb, d.rgb), cd = same(c.rgb, d.rgb);
    vec4 lead = 2.0 * (mat4(1.0, ab, ac, ad, ab, 1.0, bc, bd, ac, bc, 1.0, cd, ad, bd, cd, 1.0) * votes) - dot(votes, vec4(1.0));
    vec4 upper = lead.x >= lead.y ? vec4(a.rgb, lead.x) : vec4(b.rgb, lead.y);
    vec4 lower = lead.z >= lead.w ? vec4(c.rgb, lead.z) : vec4(d.rgb, lead.w);
    return upper.a >= lower.a ? upper : lower;
}

// Mixed as the eye sees it, with the square as the curve of the screen.
vec3 painted(vec3 surface)
{
    vec4 found = region();
    float cover = mix(otherRegions.a, formerRegion.a, same(found.rgb, formerRegion.rgb));
    cover = mix(cover, chosenRegion.a, same(found.rgb, chosenRegion.rgb)) * (1.0 - same(found.rgb, vec3(0.0)));
    float outline = 1.0 - smoothstep(0.08, 0.26, found.a);
    vec3 shown = mix(sqrt(surface), found.rgb * (1.0 - 0.42 * outline), min(cover * (1.0 + 0.7 * outline), 1.0));
    return shown * shown;
}
#endif

#ifdef LIT
vec4 underStudioLight(vec4 color)
{
    vec3 normal = normalize(surfaceNormal);
#ifdef TWOSIDED
    normal = gl_FrontFacing ? normal : -normal;
#endif
    vec2 aside = (lens.xy - gl_FragCoord.xy) * lens.z;
    vec3 eye = vec3(aside, 1.0) * max(1.0 - 0.38 * dot(aside, aside), 0.6);
    float sheen = finish.y * finish.w;
#ifdef FIBRES
    float grain = finish.z * fibres();
    color.rgb *= 1.0 + 2.0 * grain;
    sheen *= max(1.0 + 7.0 * grain, 0.0);
#endif

    float key = max(dot(normal, Key) + KeyWrap, 0.0) * (KeyStrength / (1.0 + KeyWrap));
    key = mix(0.45 + 0.2 * normal.z, key, finish.w);
    vec3 light = key + 0.185 + 0.055 * normal.y + FillLight * max(dot(normal, Fill), 0.0);

    // Light that reaches the shade has bounced off the same stuff before, so shade deepens the colour.
    vec3 hue = color.rgb / max(max(color.r, color.g), max(color.b, 1e-4));
    vec3 lit = color.rgb * light * Exposure * mix(hue, vec3(1.0), min(0.55 + 0.6 * key, 1.0));

    float edge = 1.0 - min(abs(dot(normal, eye)), 1.0);
    float outline = edge * edge;
    lit *= 1.0 - 0.5 * outline * (1.0 - lens.w);
    lit += RimLight * (0.4 + color.rgb) * (outline * edge * lens.w);

    float facing = max(dot(normal, Halfway), 0.0);
    float tightness = 14.0 + 110.0 * finish.y * finish.y;
    float glint = facing / (facing + (1.0 - facing) * tightness * 0.5);
    lit += 0.62 * sheen * glint * glint * glint;

#ifdef GLASS
    color.a *= 0.10 + 0.9 * outline;
#endif
    return vec4(lit, color.a);
}
#endif

void main()
{
#ifdef IDENTITY
#ifdef REGIONS
    result = vec4(region().rgb, 1.0);
#else
    result = baseColor;
#endif
#else
    // What compares neighbouring pixels comes first: on a graphics card it is undefined once one of them is discarded.
#ifdef TEXTURE
    vec4 texel = texture(picture, surfacePlace);
#endif
#ifdef FIBRES
    placePerPixel = fwidth(surfacePlace);
#endif
#ifdef BEHIND
    if (gl_FragCoord.z <= texelFetch(nearestDepth, ivec2(gl_FragCoord.xy), 0).r + 2e-7)
    {
        discard;
    }
#endif
    vec4 color = baseColor;
#ifdef COLORS
    color *= vertexColor;
#endif
#ifdef TEXTURE
    color *= vec4(toLight(texel.rgb), texel.a);
#endif
#ifdef SOLID
    color.a = 1.0;
#elif defined(TEXTURE)
    if (color.a < 0.004)
    {
        discard;
    }
#endif
    color.rgb = mix(vec3(dot(color.rgb, Luminance)), color.rgb, finish.x);
    color.rgb = mix(color.rgb, mark.rgb, mark.a);
#ifdef REGIONS
    color.rgb = painted(color.rgb);
#endif
#ifdef LIT
    color = underStudioLight(color);
#endif
    result = vec4(toScreen(max(color.rgb, 0.0)) * color.a, color.a);
#endif
}
