layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 color;
layout(location = 3) in vec2 place;

uniform mat4 toClip;
uniform mat4 normalToView;

#ifdef LIT
out vec3 surfaceNormal;
#endif
#ifdef COLORS
out vec4 vertexColor;
#endif
#if defined(TEXTURE) || defined(FIBRES) || defined(REGIONS)
out vec2 surfacePlace;
#endif

// The layer behind the nearest see-through surface is told apart from it by depth, across two programs.
invariant gl_Position;

void main()
{
    gl_Position = toClip * vec4(position, 1.0);
#ifdef LIT
    // The light is described with z towards the viewer.
    surfaceNormal = mat3(normalToView) * normal * vec3(1.0, 1.0, -1.0);
#endif
#ifdef COLORS
    vertexColor = color;
#endif
#if defined(TEXTURE) || defined(FIBRES) || defined(REGIONS)
    surfacePlace = place;
#endif
}
